import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import type { Frame } from '../device/family';
import { updateDevice } from '../device/slices/room';
import { DLedCmd } from './DLedCmd';
import { setDledRf } from './slices';

/** A remote as its driver reports it, completed with what the server knows of it. */
export interface LedRemote {
  /** bytes, separated by commas */
  mac: string;
  /** battery in percent */
  b?: number;
  /** firmware */
  v?: number;
  name?: string;
  /** id of the remote on the server */
  root_id?: Id;
  timeactive?: string;
  warranty_view?: string;
}

/** The same remote on the server. */
export interface ServerRemote {
  id: Id;
  /** bytes, separated by colons */
  mac: string;
  name?: string;
  timeactive?: string;
  warranty_view?: string;
}

declare module '../app/records' {
  interface DeviceRecord {
    /** changes whenever the device has taken or refused a remote */
    responseRemote?: number;
    /** the driver has told all its remotes */
    isRemoteBleReady?: boolean;
  }
}

export const remotesOf = ({ listRemoteBle }: DeviceRecord): LedRemote[] =>
  Array.isArray(listRemoteBle) ? listRemoteBle : [];

/** One entry for each address, the newer one in the place of the older. */
export const mergeArrays = <T extends { mac: string }>(known: readonly T[], told: readonly T[]) => [
  ...new Map([...known, ...told].map((remote) => [remote.mac, remote])).values(),
];

const TYPE = 'dled';
const MACS_ONLY = /[,:']/g;
export const normalizeMac = (mac: string) => mac.replace(MACS_ONLY, '');

type Handler = (root: DeviceRecord, frame: Frame) => Partial<DeviceRecord>;
/** What the answers about remotes change. */
const answers: Record<number, Handler> = {
  [DLedCmd.KEY_GET_LIST_REMOTE]: (_, { remotes }) => ({
    listRemoteBle: Array.isArray(remotes) ? remotes : [],
    isRemoteBleReady: Array.isArray(remotes),
  }),
  [DLedCmd.KEY_RESULT_ADD_REMOTE]: (root, { result, mac, b, v }) =>
    equalVal(result, 1)
      ? { listRemoteBle: mergeArrays(remotesOf(root), [{ mac, b, v } as LedRemote]) }
      : {},
  [DLedCmd.KEY_DELETE_REMOTE]: (root, { mac }) => ({
    listRemoteBle: remotesOf(root).filter(
      (remote) => normalizeMac(remote.mac) !== normalizeMac(String(mac)),
    ),
  }),
};

/** A driver says something about the remotes that command it. */
export function remotesTold(root: DeviceRecord, frame: Frame) {
  const code = Number(frame[root.root_type]);
  if (code === DLedCmd.KEY_REQUEST_REMOTE) {
    appStore.dispatch(setDledRf(String(frame.mac)));
    return;
  }
  Object.assign(root, answers[code]?.(root, frame));
  if (code === DLedCmd.KEY_RESULT_ADD_REMOTE) root.responseRemote = (root.responseRemote ?? 0) + 1;
  appStore.dispatch(updateDevice(root));
}

// The server's list of the remotes of a driver.

export const linkRemoteDevice = (mac: string, root_id: string, token_id: string, _kind?: string) =>
  RequestClient.post(ApiUrlTable.urlLinkRemoteDevice(), { mac, root_id, token_id, type: TYPE });
export const deleteRemoteDevice = (
  mac: string,
  root_id: string,
  token_id: string,
  _kind?: string,
) =>
  RequestClient.post(ApiUrlTable.urlDeleteRemoteDevice(), { mac, root_id, token_id, type: TYPE });
export const getListRemoteDevice = (root_id: string, token_id: string, _kind?: string) =>
  RequestClient.post<ServerRemote[]>(ApiUrlTable.urlGetListRemoteDevice(), {
    root_id,
    token_id,
    type: TYPE,
  });
export const updateRemoteName = (token_id: string, remoteId: Id, name: string) =>
  RequestClient.post(ApiUrlTable.urlUpdateRemoteName(), { token_id, root_id: remoteId, name });
