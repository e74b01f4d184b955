import { isNumeric } from '../app/helpers/values';
import { ApiUrlTable } from '../app/server/urls';
import type { LoginHistoryEntry } from './requests';

function parse(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '');
  } catch {
    return undefined;
  }
}

interface Phone {
  sysName?: string;
  deviceName?: string;
  sysVer?: string;
  brand?: string;
}

function nameOf(info: string | undefined): string | undefined {
  const phone = parse(info) as Phone | null | undefined;
  if (phone === null) return '';
  if (typeof phone?.sysName !== 'string') return info;
  const { sysName, deviceName, sysVer, brand } = phone;
  return sysName.toLowerCase() === 'ios'
    ? `${deviceName} - ios ${sysVer}`
    : `${brand} ${deviceName} - android ${sysVer}`;
}

/** The phone that signed in; its address where it told nothing of itself. */
export const deviceOf = ({ device_login_info, ip_login }: LoginHistoryEntry): string =>
  nameOf(device_login_info) || ip_login || '';

/** A map of the place. The text comes from whatever phone signed in, so only numbers pass. */
export function mapOf({ latlng }: LoginHistoryEntry): string | undefined {
  const { latitude, longitude } = (parse(latlng) ?? {}) as Record<string, string | number>;
  if (!isNumeric(latitude) || !isNumeric(longitude)) return undefined;
  const [north, east] = [Number(latitude), Number(longitude)];
  // A phone that does not know its place reports two zeros.
  return north || east ? ApiUrlTable.urlGoogleMap(north, east) : undefined;
}
