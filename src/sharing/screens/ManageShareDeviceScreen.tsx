import { useState } from 'react';
import {
  KEY_NAME_DEVICE_PENDING_RECEIVE,
  KEY_NAME_DEVICE_RECEIVE,
  KEY_NAME_DEVICE_SHARE,
} from '../../app/constants/routes';
import { translate } from '../../app/texts/translate';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TabRow } from '../../components/TabRow';
import {
  DevicePendingReceivedScreen,
  DeviceReceivedScreen,
  DeviceSharedScreen,
} from '../parts/SharedDevices';

const pages = {
  [KEY_NAME_DEVICE_PENDING_RECEIVE]: DevicePendingReceivedScreen,
  [KEY_NAME_DEVICE_RECEIVE]: DeviceReceivedScreen,
  [KEY_NAME_DEVICE_SHARE]: DeviceSharedScreen,
};

interface ManageShareDeviceProps {
  /** `initRoute`: begins with what the user shares */
  route: { params?: { initRoute?: boolean } };
}

/** Every device that is shared with the user or by him. */
export function ManageShareDeviceScreen({ route }: ManageShareDeviceProps) {
  const [page, setPage] = useState<keyof typeof pages>(
    route.params?.initRoute ? KEY_NAME_DEVICE_SHARE : KEY_NAME_DEVICE_PENDING_RECEIVE,
  );
  const Page = pages[page];
  return (
    <ScreenFrame title={translate('shareDeviceManager')}>
      <TabRow
        tabs={{
          [KEY_NAME_DEVICE_PENDING_RECEIVE]: translate('waitReceived'),
          [KEY_NAME_DEVICE_RECEIVE]: translate('devicesReceived'),
          [KEY_NAME_DEVICE_SHARE]: translate('devicesShared'),
        }}
        current={page}
        onChange={setPage}
      />
      <Page key={page} />
    </ScreenFrame>
  );
}
