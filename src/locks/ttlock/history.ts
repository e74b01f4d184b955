import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { myToken } from '../../app/session';
import type { TextKey } from '../../app/texts/translate';

interface HistoryReply {
  /** JSON text, in the words of the lock platform */
  data: string;
  /** a ready description, or nothing */
  content?: string;
  username?: string;
}

/** Something that has happened at a lock. */
export interface LockEvent {
  content: string;
  username: string;
  /** what the lock calls it */
  kind: number;
  isWarning: boolean;
  isDone: boolean;
  /** ms since the epoch; none in a damaged record */
  time?: number;
  /** the digits that were typed */
  code?: string;
}

/** Somebody has tried too many codes. */
const TRIED_TOO_OFTEN = 48;

function readEvent({ data, content, username }: HistoryReply): LockEvent {
  let told: Record<string, unknown> = {};
  try {
    told = JSON.parse(data) ?? {};
  } catch {
    // Its text and the person are shown all the same.
  }
  return {
    content: content ?? '',
    username: username ?? '',
    kind: Number(told.recordTypeFromLock),
    isWarning: told.recordType === TRIED_TOO_OFTEN,
    isDone: Number(told.success) === 1,
    time: Number(told.lockDate) || undefined,
    code: told.keyboardPwd ? String(told.keyboardPwd) : undefined,
  };
}

/** What has happened at a lock, the newest first. */
export async function historyByTypeRivoLock(lock: DeviceRecord): Promise<LockEvent[]> {
  const token = myToken();
  const { data } = await RequestClient.get<HistoryReply[] | null>(
    ApiUrlTable.urlLockHistory(token, lock.id),
  );
  return (data ?? []).map(readEvent);
}

const kinds: Partial<Record<number, TextKey>> = {
  1: 'RIVOLock.byApp',
  4: 'RIVOLock.byCode',
  17: 'RIVOLock.byCard',
  20: 'RIVOLock.byFinger',
  26: 'RIVOLock.lockedByApp',
  28: 'RIVOLock.byCloud',
};
export const getUnlockTypeDescriptionTTlock = (kind: number): TextKey =>
  kinds[kind] ?? 'RIVOLock.atLock';
