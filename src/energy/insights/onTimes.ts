import { formatDate } from '../../app/helpers/dates';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { getDeviceListByRootID } from '../../device/lookup';
import type { DeviceOnTimeStat, OnTimeIncrease } from '../requests';

/** Puts each entry of the server beside the channel that it is about. */
export const withChannels = <T extends Pick<DeviceOnTimeStat, 'root_id' | 'index_root'>>(
  entries: readonly T[],
): { device: DeviceRecord; stat: T }[] =>
  entries.flatMap((stat) =>
    getDeviceListByRootID(stat.root_id)
      .filter(({ index_in_root }) => equalVal(index_in_root, stat.index_root))
      .map((device) => ({ device, stat })),
  );

/** minutes from which a stretch is long */
const LONG = 180;
const messages = [
  ...(['EnergyInsight.energyMessage1', 'EnergyInsight.energyMessage2'] as const),
  ...(['EnergyInsight.energyMessage3', 'EnergyInsight.energyMessage4'] as const),
  ...(['EnergyInsight.energyMessage5', 'EnergyInsight.energyMessage6'] as const),
  ...(['EnergyInsight.energyMessage7', 'EnergyInsight.energyMessage8'] as const),
  ...(['EnergyInsight.energyMessage9', 'EnergyInsight.energyMessage10'] as const),
  'EnergyInsight.energyMessage11' as const,
];

/** What can be said of a channel that was on for long, over midnight, or for a while in the day. */
export function messagesFor(stat: DeviceOnTimeStat): TextKey[] {
  if (Number(stat.on_duration_minutes ?? 0) > LONG) return messages.slice(0, 6);
  const [start, end] = [stat.on_start_time, stat.on_end_time].map((time) =>
    formatDate(time ?? '', 'YYYY-MM-DD'),
  );
  return start === end ? messages.slice(7, 11) : messages.slice(4, 9);
}

const HOUR = 3600;

/** By how many percent it was on for longer than in the month before. */
export function growthOf({ current_duration, previous_duration }: OnTimeIncrease): number {
  const [before, now] = [Number(previous_duration) / HOUR, Number(current_duration) / HOUR];
  return before > 0 ? Math.round(((now - before) / before) * 100) : 0;
}

const VERY_MUCH = 500;
const MUCH = 100;
export const isVeryMuch = (growth: number) => growth > VERY_MUCH;

interface Insight {
  icon: string;
  message: TextKey;
  isWarning?: boolean;
}
export function getSuggestTurnOnInsight(growth: number): Insight | undefined {
  if (isVeryMuch(growth))
    return {
      icon: 'alert-circle-outline',
      message: 'EnergyInsight.warningSwitch2',
      isWarning: true,
    };
  if (growth > MUCH) return { icon: 'chart-line', message: 'EnergyInsight.warningSwitch3' };
  if (growth > 0 && growth < MUCH)
    return { icon: 'information-outline', message: 'EnergyInsight.warningSwitch1' };
  return undefined;
}

/** "8 h 20 min" */
export const formatDuration = (minutes: number) =>
  translate('energy.duration', {
    hours: Math.floor(minutes / 60),
    minutes: Math.round(minutes % 60),
  });
