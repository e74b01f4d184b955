import { type ReactNode, useContext, useDeferredValue, useMemo, useState } from 'react';
import type { DeviceRecord, Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useDevice } from '../../device/slices/room';
import { Message } from '../fetched/Message';
import { Covered } from '../pages/covered';
import { ScreenFrame } from '../pages/ScreenFrame';
import { ImageRegistry } from '../pictures/ImageRegistry';

export interface DeviceRoute<More = object> {
  route: { params: { deviceId: Id } & More };
}

interface IfDeviceProps extends DeviceRoute {
  /** Given the live record. */
  children: (device: DeviceRecord) => ReactNode;
}

/** Shows the screen of a device while the house has it: another phone may remove it. */
export function IfDevice({ route: { params }, children }: IfDeviceProps) {
  const { device } = useDevice({ id: params.deviceId });
  const [name] = useState(device?.name);
  // A page that nobody sees takes up what the device has told in small pieces.
  const isCovered = useContext(Covered);
  const taken = useDeferredValue(device);
  const shown = isCovered ? taken : device;
  const page = useMemo(() => shown && children(shown), [shown, children]);
  if (page) return page;
  return (
    <ScreenFrame title={name ?? translate('device')}>
      <Message picture={ImageRegistry.noData} text={translate('deviceGone')} />
    </ScreenFrame>
  );
}
