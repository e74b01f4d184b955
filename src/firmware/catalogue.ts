import {
  ROOT_TYPE_BRENA_BS,
  ROOT_TYPE_FENAR_LED,
  ROOT_TYPE_SMART_LOOK,
  ROOT_TYPE_SMART_LOOK_BLE,
  ROOT_TYPE_SOCKET_SWITCH,
  ROOT_TYPE_SW_LED,
  ROOT_TYPE_SW_MINI,
  ROOT_TYPE_SWINPUT,
  ROOT_TYPE_VORN_SWSHOCK,
  ROOT_TYPE_VORN_WSWITCH,
  ROOT_TYPE_VORN_WSWITCH_QDR,
  ROOT_TYPE_VORN_WSWITCH_v2,
} from '../app/constants/kinds';
import { appStore } from '../app/store';
import type { FirmwareVersionInfo } from './slices';

/** Their firmware is released under their kind with this ending. */
const LOW = '_low';
const lowEnd: ReadonlySet<string> = new Set([
  ROOT_TYPE_SOCKET_SWITCH,
  ROOT_TYPE_BRENA_BS,
  ROOT_TYPE_SW_MINI,
  ROOT_TYPE_SW_LED,
  ROOT_TYPE_FENAR_LED,
  ROOT_TYPE_SWINPUT,
]);

/** The firmware that is released for a kind; none while the server has not told. */
export const getFwByType = (kind: string): FirmwareVersionInfo | undefined =>
  appStore.getState().fw.fwRelease?.[lowEnd.has(kind) ? kind + LOW : kind];

/** Kinds that run the firmware of another. */
const runs: Record<string, string> = {
  [ROOT_TYPE_SMART_LOOK]: ROOT_TYPE_SMART_LOOK_BLE,
  [ROOT_TYPE_VORN_WSWITCH_QDR]: ROOT_TYPE_VORN_WSWITCH_v2,
  [ROOT_TYPE_VORN_WSWITCH]: ROOT_TYPE_VORN_WSWITCH_v2,
  [ROOT_TYPE_VORN_SWSHOCK]: ROOT_TYPE_VORN_WSWITCH_v2,
};
export const convertRootTypeToTypeFw = (kind: string): string => runs[kind] ?? kind;
