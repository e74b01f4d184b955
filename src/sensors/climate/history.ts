import { formatDate, toDate } from '../../app/helpers/dates';
import { isNumeric } from '../../app/helpers/values';
import type { Reply } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { houseNow } from '../../app/time';
import { writeShortDay } from '../../app/written';
import type { ChartPoint } from '../../components/pictures/LineChart';

/** What a sensor has measured; a gap has no number. The server leaves out what it has nothing of. */
export interface SensorChartData {
  temp?: unknown[];
  humi?: unknown[];
  /** "07:00" within a day, else "05/03/2025", which may have a time before it */
  labels?: string[];
}

export type Quantity = 'temp' | 'humi';

/** The days that a chart covers: one of them, or its whole month. */
export interface Period {
  viewMode: 'day' | 'month';
  /** "YYYY-MM-DD"; it stays while months are looked at */
  day: string;
  /** "YYYY-MM" */
  month: string;
}

export const periodOf = (date: Date, viewMode: Period['viewMode'] = 'day'): Period => ({
  viewMode,
  day: formatDate(date, 'YYYY-MM-DD'),
  month: formatDate(date, 'YYYY-MM'),
});

/** The month of the chosen day, or that day again. */
export const withMode = (period: Period, viewMode: Period['viewMode']): Period => ({
  ...period,
  viewMode,
  month: period.day.slice(0, 7),
});

export const withDate = (period: Period, date: Date): Period =>
  period.viewMode === 'day' ? periodOf(date) : { ...period, month: formatDate(date, 'YYYY-MM') };

/** Its first and last day. */
export function daysOf({ viewMode, day, month }: Period): [start: string, end: string] {
  if (viewMode === 'day') return [day, day];
  const start = toDate(`${month}-01`);
  const end = new Date(start.getFullYear(), start.getMonth() + 1, 0);
  return [formatDate(start, 'YYYY-MM-DD'), formatDate(end, 'YYYY-MM-DD')];
}

/** The period before it, or the next one. */
export function stepPeriod(period: Period, by: 1 | -1): Period {
  const start = toDate(daysOf(period)[0]);
  const [days, months] = period.viewMode === 'day' ? [by, 0] : [0, by];
  const next = new Date(start.getFullYear(), start.getMonth() + months, start.getDate() + days);
  return withDate(period, next);
}

export const isPast = (period: Period) => daysOf(period)[1] < formatDate(houseNow(), 'YYYY-MM-DD');

export function getDataChart(deviceId: string, period: Period): Promise<Reply<SensorChartData>> {
  const [start, end] = daysOf(period);
  return RequestClient.asUser<SensorChartData>(ApiUrlTable.getDataChart(), {
    device_id: deviceId,
    start,
    end,
    step: period.viewMode === 'day' ? 'hour' : 'day',
  });
}

function hourText(label: string, endsDay: boolean): string {
  const hour = Number.parseInt(label, 10);
  if (Number.isNaN(hour) || hour % 3 !== 0) return '';
  return endsDay && hour === 0 ? '24h' : `${hour}h`;
}

const DAYS_SHOWN = [1, 5, 10, 15, 20, 25];
function dayText(label: string, isLast: boolean): string {
  const [, day = '', month = '', year = ''] = /^(\d\d)\/(\d\d)\/(\d{4})$/.exec(label) ?? [];
  const date = toDate(`${year}-${month}-${day}`);
  if (Number.isNaN(date.getTime())) return '';
  const isEndOfMonth = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate() === +day;
  return isLast || isEndOfMonth || DAYS_SHOWN.includes(+day)
    ? writeShortDay(date).replace(/^0/, '')
    : '';
}

/** Each value at its own time, also after a gap, and the times that are written under the chart. */
export function chartOf(
  data: SensorChartData,
  quantity: Quantity,
  viewMode: Period['viewMode'],
): { points: ChartPoint[]; axis: { at: number; text: string }[] } {
  const { [quantity]: values = [] } = data;
  // A damaged one is left blank: the others keep their places.
  const labels = (data.labels ?? []).map((label) => (typeof label === 'string' ? label : ''));
  const end = labels.length - 1;
  const placeOf = (index: number) => (end > 0 ? index / end : 0.5);
  const textOf = (label: string, index: number) =>
    viewMode === 'day'
      ? hourText(label, index > 0 && index === end)
      : dayText(label, index === end);
  return {
    points: values.flatMap((value, index) =>
      isNumeric(value)
        ? {
            at: placeOf(index),
            value: Number(value),
            label: (labels[index] ?? '').replace(/^\d\d:\d\d, /, ''),
          }
        : [],
    ),
    axis: labels
      .map((label, index) => ({ at: placeOf(index), text: textOf(label, index) }))
      .filter(({ text }) => text),
  };
}
