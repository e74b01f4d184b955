import type { DeviceRecord } from '../../app/records';
import { InfoRow } from '../../components/InfoRow';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { InfoSectionProps } from '../../device/family';
import { firmwareReader } from '../../device/firmware';

declare module '../../app/records' {
  interface DeviceRecord {
    /** firmware of the Bluetooth part */
    verBLE?: string | number;
    /** firmware of a gate motor's circuit */
    stm_ver?: string | number;
  }
}

const isGateMotor = ({ root_type: kind }: DeviceRecord) =>
  FunctionCustom.isTypeGateZov(kind) || FunctionCustom.isTypeGateZovWifi(kind);

/** What runs on the device. */
export function VersionRows(props: InfoSectionProps) {
  const { device } = props;
  const WithUpdates = firmwareReader()?.rows?.();
  if (WithUpdates) return <WithUpdates {...props} />;
  const bluetooth = isGateMotor(device) ? device.stm_ver : device.verBLE;
  return (
    <>
      {bluetooth ? (
        <InfoRow
          icon="chip"
          title={isGateMotor(device) ? 'gate.circuitVersionText' : 'hardwareBluetoothVersion'}
          sub={String(bluetooth)}
        />
      ) : null}
      <InfoRow
        icon="cellphone-cog"
        title={isGateMotor(device) ? 'gate.moduleVersionText' : 'hardwareVersion'}
        sub={String(device.version ?? '')}
      />
    </>
  );
}
