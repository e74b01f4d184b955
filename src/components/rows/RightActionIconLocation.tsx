import { useTheme } from '../../app/theme/theme';
import { RightActionIcon } from './RightActionIcon';

export const RightActionIconLocation = () => (
  <RightActionIcon icon="map-marker" color={useTheme().main} />
);
