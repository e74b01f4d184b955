import * as kinds from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';

/** A sort of radio devices: the number by which hubs know it, and its kind. */
export interface RfKind {
  id: number;
  name: TextKey;
  type: string;
}

export const rfKinds: readonly RfKind[] = [
  { id: 1, name: 'deviceTypeName.smoke', type: kinds.ROOT_TYPE_RF_SMOKE },
  { id: 2, name: 'RFcenter.sosButton', type: kinds.ROOT_TYPE_RF_SOS_BTN },
  { id: 3, name: 'RFcenter.doorSensor', type: kinds.ROOT_TYPE_RF_DOOR },
  { id: 4, name: 'RFcenter.RFmotion', type: kinds.ROOT_TYPE_RF_MOTION },
  { id: 5, name: 'RFcenter.doorBell', type: kinds.ROOT_TYPE_RF_DOOR_BELL },
  { id: 6, name: 'RFcenter.collectionButton', type: kinds.ROOT_TYPE_RF_BTN_COLLECTION },
  { id: 7, name: 'RFcenter.remote', type: kinds.ROOT_TYPE_RF_REMOTE },
];

/** By its kind or its number. */
const rfKindOf = (value: unknown) =>
  rfKinds.find(({ id, type }) => type === value || equalVal(id, value));

/** One thing about a sort of radio devices; an empty text for any other. */
export function getTypeSerial(what: 'id' | 'name' | 'type', value: unknown): string | number {
  const kind = rfKindOf(value);
  if (!kind) return '';
  return what === 'name' ? translate(kind.name) : kind[what];
}

/** The root id of a radio device, which is made of its serial. */
export const createIdForHsRfChild = (serial: Numeric) => `ZOV${serial}RF`;
export const serialOf = ({ root_id }: Pick<DeviceRecord, 'root_id'>) => root_id.slice(3, -2);

const heard: readonly string[] = [
  kinds.ROOT_TYPE_RF_DOOR_BELL,
  kinds.ROOT_TYPE_RF_MOTION,
  kinds.ROOT_TYPE_RF_SOS_BTN,
  kinds.ROOT_TYPE_RF_DOOR,
  kinds.ROOT_TYPE_RF_REMOTE,
];
/** Hubs sound for them, and let people choose how. */
export const isRfChildSupportSettingSoundLed = (kind: string) => heard.includes(kind);
