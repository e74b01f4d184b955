import type { ComponentProps } from 'react';
import { InfoRow } from '../../components/rows/InfoRow';

/** A part of an address that is chosen from a list. */
export const MenuAddressItem = (props: ComponentProps<typeof InfoRow>) => (
  <InfoRow style={{ minHeight: 56 }} {...props} />
);
