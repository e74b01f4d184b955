import { queryOptions } from '@tanstack/react-query';
import { change, inQuery, withFields } from '../app/change';
import type { Id } from '../app/records';
import { ApiUrlTable } from '../app/server/urls';
import { myToken } from '../app/session';
import { getListRemoteControl } from './requests';

/** The remotes that the server stores for a device, with their names. */
export const remoteNamesQuery = (rootId: string) =>
  queryOptions({
    queryKey: ['remoteNames', rootId],
    async queryFn() {
      const { data } = await getListRemoteControl(rootId, myToken());
      return Array.isArray(data) ? data : [];
    },
  });

/** Renames a Bluetooth remote of a device. */
export const renameRemote = (rootId: string, id: Id, name: string) =>
  change({
    url: ApiUrlTable.urlRenameRemoteControl(),
    fields: { id, name },
    affects: [inQuery(remoteNamesQuery(rootId), withFields(id, { name }))],
  });
