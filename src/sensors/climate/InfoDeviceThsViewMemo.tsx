import { ROOT_TYPE_THS_WIFI } from '../../app/constants/kinds';
import { HistoryRow } from '../../components/HistoryRow';
import type { InfoSectionProps } from '../../device/family';
import { AddressRow, BatteryRow } from '../parts/SensorRows';

/** On the page of a temperature and humidity sensor. What it measures has a screen of its own. */
export const InfoDeviceThsViewMemo = ({ device }: InfoSectionProps) => (
  <>
    {device.root_type === ROOT_TYPE_THS_WIFI ? null : <AddressRow device={device} />}
    <BatteryRow device={device} />
    <HistoryRow device={device} />
  </>
);
