import type { ReactNode } from 'react';
import type { DeviceRecord } from '../../../app/records';
import { type TextKey, translate } from '../../../app/texts/translate';
import { type DeviceRoute, WithDevice } from '../../../components/devices/WithDevice';
import { Message } from '../../../components/fetched/Message';
import { ScreenFrame } from '../../../components/pages/ScreenFrame';
import { ImageRegistry } from '../../../components/pictures/ImageRegistry';
import { getTtlockLockIdByDevice } from '../records';

interface WithLockDataProps extends DeviceRoute {
  /** Title of the page that says that the lock's data is missing. */
  title: TextKey;
  children: (lock: DeviceRecord) => ReactNode;
}

/** Renders the screen of a platform lock, or a message if the lock's data is missing from its record. */
export const WithLockData = ({ route, title, children }: WithLockDataProps) => (
  <WithDevice route={route}>
    {(lock) =>
      getTtlockLockIdByDevice(lock) === undefined ? (
        <ScreenFrame title={translate(title)}>
          <Message picture={ImageRegistry.noData} text={translate('RIVOLock.noLockData')} />
        </ScreenFrame>
      ) : (
        children(lock)
      )
    }
  </WithDevice>
);
