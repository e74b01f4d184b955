import { queryOptions } from '@tanstack/react-query';
import { change, inQuery, withFields } from '../../app/change';
import type { DeviceRecord, Id } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { myToken } from '../../app/session';
import type { ServerRemote } from '../../device/bleRemotes';
import { sendCommand } from '../../device/mqtt/send';
import { getListRemoteControl } from '../../device/requests';
import { RadaWcCmd } from './RadaWcCmd';

/** The server's list of a bathroom's remotes, which contains their names. */
export const bathroomRemotesQuery = (device: DeviceRecord) =>
  queryOptions({
    queryKey: ['bathroomRemotes', device.root_id],
    async queryFn(): Promise<ServerRemote[]> {
      // The controller's reply to this command updates its record.
      sendCommand(device, RadaWcCmd.getListRemoteRada(device.root_type));
      return (await getListRemoteControl(device.root_id, myToken())).data ?? [];
    },
  });

export const renameRemote = (device: DeviceRecord, id: Id, name: string) =>
  change({
    url: ApiUrlTable.urlRenameRemoteControl(),
    fields: { id, name },
    affects: [inQuery(bathroomRemotesQuery(device), withFields(id, { name }))],
  });
