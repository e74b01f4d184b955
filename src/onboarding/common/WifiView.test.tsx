import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { DataProvider } from '../../app/server/DataProvider';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { features } from '../../features';
import { install } from '../../install';
import { WifiView } from './WifiView';

beforeAll(() => {
  install(features);
  setI18nConfig('en');
});

const submitted = jest.fn();
function Form({ known }: { known: string }) {
  const [wifiName, setWifiName] = useState(known);
  return (
    <WifiView
      wifiName={wifiName}
      setWifiName={setWifiName}
      wifiPass=""
      setWifiPass={jest.fn()}
      onSubmit={submitted}
    />
  );
}

test('removes the spaces that keyboards add, but keeps those of the phone’s network', async () => {
  render(<Form known="Home " />, { wrapper: DataProvider });
  // Wait for the icon fonts.
  await act(async () => {});
  const submit = () => fireEvent.press(screen.getByRole('button', { name: translate('next') }));
  const type = (name: string) =>
    fireEvent.changeText(screen.getByLabelText(translate('wifiName')), name);
  submit();
  type('Lan home ');
  submit();
  submit();
  type('  ');
  submit();
  expect(submitted.mock.calls).toEqual([['Home '], ['Lan home'], ['Lan home'], ['']]);
});
