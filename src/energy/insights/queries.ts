import { queryOptions } from '@tanstack/react-query';
import { houseNow } from '../../app/time/time';
import {
  type DeviceOnTimeStat,
  getDataCompareEnergy,
  getDataDeviceSaveEnergy,
  getDataSuggestTurnOnDevice,
  type OnTimeIncrease,
} from '../requests';
import {
  EARLY_MONTH_DAYS,
  isCurrentMonth,
  type MonthCompareSeries,
  monthAfter,
  seriesOf,
} from './compare';

interface Comparison {
  month: MonthCompareSeries;
  /** the previous month compared with the one before it; only loaded in the first days of the current month */
  last?: MonthCompareSeries;
}

/** Compares a month of a device with the previous one. */
export function comparisonQuery(rootId: string, yearMonth: string) {
  const isEarly = isCurrentMonth(yearMonth) && houseNow().getDate() <= EARLY_MONTH_DAYS;
  const compare = async (month: string) =>
    seriesOf((await getDataCompareEnergy(rootId, month)).data ?? {});
  return queryOptions({
    queryKey: ['energyComparison', rootId, yearMonth, isEarly],
    async queryFn(): Promise<Comparison> {
      const [month, last] = await Promise.all([
        compare(yearMonth),
        isEarly ? compare(monthAfter(yearMonth, -1)) : undefined,
      ]);
      return { month, last };
    },
  });
}

interface OnTimes {
  saving: DeviceOnTimeStat[];
  grown: OnTimeIncrease[];
}

/** Channels that were on for a long time in a month, and those that were on longer than in the previous month. */
export const onTimesQuery = (houseId: string, yearMonth: string) =>
  queryOptions({
    queryKey: ['onTimes', houseId, yearMonth],
    async queryFn(): Promise<OnTimes> {
      const [saving, grown] = await Promise.all([
        getDataDeviceSaveEnergy(houseId, yearMonth),
        getDataSuggestTurnOnDevice(houseId, yearMonth),
      ]);
      return {
        saving: saving.data ?? [],
        grown: (grown.data ?? []).filter((entry) => entry.is_higher),
      };
    },
  });
