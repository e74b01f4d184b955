import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { appStore } from '../store';
import { installTexts, setI18nConfig } from '../texts/translate';
import { formatRelativeDateTime } from './format';
import { houseNow } from './time';
import { useHouseDay } from './useToday';

const texts = () => ({ today: 'Today', yesterday: 'Yesterday' });
installTexts({ en: texts, vi: texts, lo: texts, ja: texts });

const Time = ({ of }: { of: Date }) => <Text>{formatRelativeDateTime(of, useHouseDay())}</Text>;

test('"Today" becomes "Yesterday" at midnight in the house', () => {
  setI18nConfig('en');
  const house = { timezone: 'GMT+05:30' };
  jest.spyOn(appStore, 'getState').mockReturnValue({ house: { house } } as never);
  jest.useFakeTimers({ now: Date.parse('2026-12-28T23:59:00+05:30') });
  render(<Time of={houseNow()} />);
  screen.getByText('Today 23:59');
  act(() => jest.advanceTimersByTime(60_000));
  screen.getByText('Yesterday 23:59');
});
