import { useCallback } from 'react';
import { KEY_PERMISSION_VIEW_HISTORY } from '../../app/constants/roles';
import type { DeviceRecord } from '../../app/records';
import { writeMoment } from '../../app/written';
import { HistoryRow, isEntrance } from '../../components/devices/HistoryRow';
import { useFetched } from '../../components/fetched/useFetched';
import { checkAllowByPermission } from '../../device/rights';
import { type HistoryEntry, loadActions, loadHistory } from '../history';

/** What has happened last to a device; a tap shows the rest. */
export function LastEvent({ device }: { device: DeviceRecord }) {
  const { id } = device;
  const load = isEntrance(device) ? loadActions : loadHistory;
  const mayKnow = checkAllowByPermission(device, KEY_PERMISSION_VIEW_HISTORY);
  const { data: last } = useFetched<HistoryEntry>(
    useCallback(async () => (mayKnow && (await load(id))[0]) || null, [id, load, mayKnow]),
  );
  // Either can be missing in a damaged record.
  const words = [last?.time && writeMoment(last.time), last?.text].filter(Boolean).join(' – ');
  return <HistoryRow device={device} last={words || undefined} />;
}
