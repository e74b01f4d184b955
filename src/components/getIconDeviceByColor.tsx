import { COLLECTION_AVAILABLE } from '../app/constants/picker';
import type { DeviceRecord } from '../app/records';
import { IconView } from './IconView';
import { getIconDeviceSource } from './pictures/deviceSource';
import { scaled } from './scale';

/** The picture of a device, or the sign of a scene, in a list of what automations use. */
export function getIconDeviceByColor(device: DeviceRecord, width = 40, color?: string) {
  if (device.type === COLLECTION_AVAILABLE)
    return <IconView ionIcon icon="flash-outline" iconSize={scaled(25)} iconColor={color} />;
  const picture = getIconDeviceSource(device);
  return (
    <IconView
      image={picture}
      iconSize={width}
      iconColor={color}
      isShowImageColor={typeof picture === 'function'}
      iconStyle={{ margin: 0 }}
    />
  );
}
