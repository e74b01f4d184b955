import { useEffect, useState } from 'react';
import type { DeviceRecord } from '../../app/records';
import { myToken } from '../../app/session';
import { useAppSelector } from '../../app/store';
import {
  type DeviceOnTimeStat,
  getDataCompareEnergy,
  getDataDeviceSaveEnergy,
  getDataSuggestTurnOnDevice,
  type OnTimeIncrease,
} from '../requests';
import { isCurrentMonth, type MonthCompareSeries, monthAfter, seriesOf } from './compare';

/** days of a month in which the one before says more */
const EARLY = 5;

interface Comparison {
  /** for which device and month */
  of: string;
  month?: MonthCompareSeries;
  last?: MonthCompareSeries;
}

/** A month of the followed device beside the one before. What cannot be loaded is left out. */
export function useComparison(device: DeviceRecord | undefined, yearMonth: string, round: number) {
  const rootId = device?.root_id;
  const wanted = `${rootId} ${yearMonth}`;
  const [known, setKnown] = useState<Comparison>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    if (!rootId) return;
    let isCurrent = true;
    const load = (month: string) =>
      getDataCompareEnergy(myToken(), rootId, month).then(
        ({ data }) => seriesOf(data ?? {}),
        () => undefined,
      );
    const isEarly = isCurrentMonth(yearMonth) && new Date().getDate() <= EARLY;
    void Promise.all([load(yearMonth), isEarly ? load(monthAfter(yearMonth, -1)) : undefined]).then(
      ([month, last]) => isCurrent && setKnown({ of: wanted, month, last }),
    );
    return () => {
      isCurrent = false;
    };
  }, [rootId, yearMonth, wanted, round]);
  const isLoading = !!rootId && known?.of !== wanted;
  return { isLoading, ...(known?.of === wanted && { month: known.month, last: known.last }) };
}

/** Channels that were on for long in a month, and those that were on for longer than before. */
export function useOnTimes(yearMonth: string, round: number) {
  const houseId = useAppSelector((state) => state.house.house?.id);
  const [saving, setSaving] = useState<DeviceOnTimeStat[]>([]);
  const [grown, setGrown] = useState<OnTimeIncrease[]>([]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    if (houseId === undefined) return;
    let isCurrent = true;
    const token = myToken();
    // The page is of use without them.
    getDataDeviceSaveEnergy(token, houseId, yearMonth).then(
      ({ data }) => isCurrent && setSaving(data ?? []),
      () => {},
    );
    getDataSuggestTurnOnDevice(token, houseId, yearMonth).then(
      ({ data }) => isCurrent && setGrown((data ?? []).filter((entry) => entry.is_higher)),
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [houseId, yearMonth, round]);
  return { saving, grown };
}
