import { queryOptions } from '@tanstack/react-query';
import type { DeviceRecord } from '../../app/records';
import { sendCommand } from '../../device/reach/send';
import { getListRemoteControl, remoteNamesQuery } from '../../device/settings/remoteNames';
import { RadaWcCmd } from './RadaWcCmd';

/** The remotes with their names. The controller also reports its remotes, which updates its record. */
export const bathroomRemotesQuery = (device: DeviceRecord) =>
  queryOptions({
    queryKey: remoteNamesQuery(device.root_id).queryKey,
    async queryFn() {
      sendCommand(device, RadaWcCmd.getListRemoteRada(device.root_type));
      return (await getListRemoteControl(device.root_id)).data ?? [];
    },
  });
