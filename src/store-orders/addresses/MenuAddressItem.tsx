import type { ComponentProps } from 'react';
import { InfoRow } from '../../components/rows/InfoRow';

export const MenuAddressItem = (props: ComponentProps<typeof InfoRow>) => (
  <InfoRow style={{ minHeight: 56 }} {...props} />
);
