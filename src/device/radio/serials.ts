import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { allKinds, asks } from '../kinds';

/** A sort of radio devices: the number by which hubs know it, and its kind. */
interface RfKind {
  id: number;
  name: TextKey;
  type: string;
}

export const rfKinds = (): RfKind[] =>
  allKinds()
    .flatMap(({ kind: type, radio }) => (radio ? [{ id: radio.id, name: radio.name, type }] : []))
    .sort((one, other) => one.id - other.id);

/** By its kind or its number. */
const rfKindOf = (value: unknown) =>
  rfKinds().find(({ id, type }) => type === value || equalVal(id, value));

/** One thing about a sort of radio devices; an empty text for any other. */
export function getTypeSerial(what: 'id' | 'name' | 'type', value: unknown): string | number {
  const kind = rfKindOf(value);
  if (!kind) return '';
  return what === 'name' ? translate(kind.name) : kind[what];
}

/** The root id of a radio device, which is made of its serial. */
export const createIdForHsRfChild = (serial: Numeric) => `ZOV${serial}RF`;
export const serialOf = ({ root_id }: Pick<DeviceRecord, 'root_id'>) => root_id.slice(3, -2);

/** Hubs sound for them, and let people choose how. */
export const isRfChildSupportSettingSoundLed = asks(({ radio }) => radio?.sounds);
