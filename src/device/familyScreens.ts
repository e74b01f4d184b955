import type { Asker } from '../app/navigation/asker';
import type { DeviceRecord, Id, Numeric } from '../app/records';

/** Names the device on which a screen opens. */
interface OfDevice {
  deviceId: Id;
}
/** A device on the test bench stands in no room: its record comes along. */
interface OnBench {
  device: DeviceRecord;
}

/** A sensor as the switch that it is linked to reports it. */
export interface ReportedSensor {
  id_mac?: string;
  id?: string;
  ver?: Numeric;
  v?: Numeric;
  /** percent */
  bat?: Numeric;
}

// Screens of device families that others open too. Their names hold, whether or not the app has the family.
declare module '../app/navigation/routes' {
  interface Routes {
    vizoCamera: OfDevice;
    door: OfDevice;
    settingPercentDoor: OfDevice;
    settingOpenEmergencyDoor: OfDevice;
    detailElectricMeterScreen: OfDevice;
    detailAtmScreen: OfDevice;
    navFanScreen: OfDevice;
    gate: OfDevice;
    gateRouterSettingSetting: OfDevice;
    gateZov: OfDevice;
    driverLedControlScreen: OfDevice;
    navSmartLockScreen: OfDevice;
    navSmartRivolockScreen: OfDevice;
    requestUnlockRemoteSlockScreen: OfDevice;
    // biome-ignore lint/suspicious/noExplicitAny: the family types what is picked
    radaWcControlButton: OfDevice & { picked?: any; asker?: Asker };
    wcModeDetail: OfDevice;
    wcMode: OfDevice;
    irHub: OfDevice;
    hsrfCustomLearn: OfDevice & { template?: number };
    sensorFisrtScreen: OfDevice;
    cameraListToDevice: { deviceId?: Id; roomId?: Id; pop?: number };
    sensorSelectConnection: { sen: ReportedSensor };
    newFanRemote: { remote: DeviceRecord };
    testGateSensor: OnBench;
    radaCalibScreen: OnBench;
    optimalElectricUseScreen: undefined;
    demoSmartLight: undefined;
    navCalibRivolock: undefined;
    calibSmoke: undefined;
  }
}
