import {
  KEY_VIEW_CHART_ELECTRIC_METER_1,
  KEY_VIEW_CHART_ELECTRIC_METER_2,
  KEY_VIEW_CHART_ELECTRIC_METER_MIX,
} from '../../app/constants/energy';
import { formatDate } from '../../app/helpers/dates';
import { equalVal } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';
import { myToken } from '../../app/session';
import { writeShortDay } from '../../app/written';
import type { ChartPoint } from '../../components/pictures/LineChart';
import {
  BY_MONTHS,
  type ElectricUsageData,
  getDataElectricHourChart,
  getElectric,
  getElectricByYear,
  type HourUsageData,
} from '../requests';
import type { Query } from './shown';

/** What is shown of a device that counts for two, or what the sun has brought. */
export type Series =
  | typeof KEY_VIEW_CHART_ELECTRIC_METER_1
  | typeof KEY_VIEW_CHART_ELECTRIC_METER_2
  | typeof KEY_VIEW_CHART_ELECTRIC_METER_MIX
  | 'solar';

/** kWh in an hour, a day or a month. */
interface UsedIn {
  label: string;
  /** a label under the chart; none where there is no room */
  tick?: string;
  /** "YYYY-MM-DD" */
  day?: string;
  /** NaN is what nobody has told. */
  values: Record<Series, number>;
}

export interface Usage extends Omit<ElectricUsageData, 'graph_type' | 'graph_data'> {
  parts: UsedIn[];
}

const valuesOf = (
  value: Numeric | undefined,
  value_2?: Numeric,
  solar?: Numeric,
): UsedIn['values'] => ({
  [KEY_VIEW_CHART_ELECTRIC_METER_1]: Number(value),
  [KEY_VIEW_CHART_ELECTRIC_METER_2]: Number(value_2),
  [KEY_VIEW_CHART_ELECTRIC_METER_MIX]: Number(value) + Number(value_2),
  solar: Number(solar),
});

/** So many points lie between two labels. */
const gapOf = (count: number) => (count <= 10 ? 1 : count < 20 ? 3 : 6);

/** The answer's points are days when its type says so; else they have labels of their own. */
const DAYS = 2;
export function usageOfSpan({ graph_type, graph_data, ...totals }: ElectricUsageData): Usage {
  const points = graph_data ?? [];
  const gap = gapOf(points.length);
  const isOfDays = equalVal(graph_type, DAYS);
  return {
    ...totals,
    parts: points.map(({ label, value, value_2, solar }, index) => {
      const text = isOfDays ? writeShortDay(label) : label;
      const hasTick = index % gap === 0 || index === points.length - 1;
      return {
        label: writeShortDay(label) || label,
        ...(hasTick && { tick: text }),
        ...(isOfDays && { day: formatDate(label, 'YYYY-MM-DD') }),
        values: valuesOf(value, value_2, solar),
      };
    }),
  };
}

/** January comes first. */
export const usageOfYear = ({ graph_type, graph_data, ...totals }: ElectricUsageData): Usage => ({
  ...totals,
  parts: (graph_data ?? []).map(({ value, value_2, solar }, index) => {
    const month = String(index + 1);
    return { label: month, tick: month, values: valuesOf(value, value_2, solar) };
  }),
});

const HOURS = 3;
export const usageOfDay = ({ graph_data, ...totals }: HourUsageData): Usage => ({
  ...totals,
  parts: (graph_data ?? []).map(({ hours, power }, index) => {
    const label = `${hours}:00`;
    return { label, ...(index % HOURS === 0 && { tick: label }), values: valuesOf(power) };
  }),
});

export async function loadUsage(rootId: string, query: Query): Promise<Usage> {
  const token = myToken();
  if ('day' in query)
    return usageOfDay((await getDataElectricHourChart(token, rootId, query.day)).data ?? {});
  if ('year' in query)
    return usageOfYear((await getElectricByYear(token, rootId, query.year, BY_MONTHS)).data ?? {});
  return usageOfSpan((await getElectric(token, rootId, query.start, query.end)).data ?? {});
}

export function chartOf({ parts }: Usage, series: Series) {
  const end = parts.length - 1;
  const placeOf = (index: number) => (end > 0 ? index / end : 0.5);
  return {
    // A figure that was not told leaves its place free.
    points: parts.flatMap(({ label, values }, index): ChartPoint[] => {
      const value = values[series];
      if (Number.isNaN(value)) return [];
      return [{ at: placeOf(index), value: Math.round(value * 100) / 100, label }];
    }),
    axis: parts.flatMap(({ tick }, index) => (tick ? [{ at: placeOf(index), text: tick }] : [])),
  };
}
