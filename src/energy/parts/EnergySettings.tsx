import type { InfoSectionProps } from '../../device/family';

export function EnergySettings(_: InfoSectionProps) {
  return null;
}
