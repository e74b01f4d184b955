import { act, render, screen } from '@testing-library/react-native';
import { DataProvider } from '../../../app/server/DataProvider';
import { settings } from '../../../app/settings';
import { translate } from '../../../app/texts/translate';
import { features } from '../../../features';
import { install } from '../../../install';
import { RenderBotScreen } from '../RenderBotScreen';

beforeAll(() => install(features));

test.each([
  ['key', true],
  ['', false],
])('with the weather key "%s", the home screen offers the weather: %s', async (key, isOffered) => {
  settings.weatherAppId = key;
  render(
    <DataProvider>
      <RenderBotScreen />
    </DataProvider>,
  );
  // Wait for the icons.
  await act(async () => {});
  expect(screen.queryAllByText(translate('weather.show'))).toHaveLength(isOffered ? 1 : 0);
  expect(screen.getAllByText(translate('today'))).toHaveLength(1);
});
