import { getHistoryDoor } from '../app/server/meta';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { myToken } from '../app/session';
import { nameDay } from '../app/written';

/** An event of a device. */
export interface HistoryEntry {
  text: string;
  time: string;
  /** code of its picture */
  type?: number | string;
}

interface EventReply {
  type?: number | string;
  text_cmd: string;
  timecreate: string;
}

/** What has happened to a device, the newest first. */
export async function loadHistory(deviceId: string): Promise<HistoryEntry[]> {
  const token = myToken();
  const { data } = await RequestClient.get<EventReply[] | null>(
    ApiUrlTable.urlSwitchHistory(token, deviceId),
  );
  return (data ?? []).map(({ type, text_cmd, timecreate }) => ({
    type,
    text: text_cmd,
    time: timecreate,
  }));
}

/** What people have done with a door or gate. */
export async function loadActions(deviceId: string): Promise<HistoryEntry[]> {
  const { data } = await getHistoryDoor(deviceId);
  return (data ?? []).map(({ description, action_time }) => ({
    type: -1,
    text: description,
    time: action_time,
  }));
}

/** A list with a headline above each day. */
export function byDay(entries: readonly HistoryEntry[]): (HistoryEntry | string)[] {
  const days = new Map<string, HistoryEntry[]>();
  for (const entry of entries) {
    const day = nameDay(entry.time);
    days.set(day, [...(days.get(day) ?? []), entry]);
  }
  return [...days].flatMap(([day, events]) => [day, ...events]);
}
