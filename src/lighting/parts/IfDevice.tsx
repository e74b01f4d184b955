import type { ReactNode } from 'react';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { useDevice } from '../../device/slices/room';

export interface DeviceRoute<More = object> {
  route: { params: { device: DeviceRecord } & More };
}

interface IfDeviceProps extends DeviceRoute {
  children: (device: DeviceRecord) => ReactNode;
}

/** Shows the screen of a device while the house has it: another phone may remove it. */
export function IfDevice({ route: { params }, children }: IfDeviceProps) {
  const { device } = useDevice(params);
  if (device) return children(device);
  return (
    <ScreenFrame title={params.device.name}>
      <Message picture={ImageRegistry.noData} text={translate('lighting.gone')} />
    </ScreenFrame>
  );
}
