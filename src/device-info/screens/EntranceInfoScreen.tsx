import { HistoryRow } from '../../components/devices/HistoryRow';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { GeneralRows } from '../parts/GeneralRows';
import { InfoCard } from '../parts/InfoCard';
import { InfoFrame } from '../parts/InfoFrame';

/** What is known of a door or gate. What can be set on it has a page of its own. */
export const EntranceInfoScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>
    {(device) => (
      <InfoFrame device={device} title="generalInformation">
        {(page) => (
          <InfoCard>
            <GeneralRows device={device} page={page} hasShared />
            <HistoryRow device={device} />
          </InfoCard>
        )}
      </InfoFrame>
    )}
  </IfDevice>
);
