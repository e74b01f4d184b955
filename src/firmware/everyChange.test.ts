import { rootExtraOf } from '../device/records/extraOf';
import { inAllDevices, testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import { install } from './actions';

const firmware = { fwType: 'thswifi', versionCode: '13', url: 'https://fw.example/13' } as never;

testChanges({
  'Device/updateWifiSensor': [
    inAllDevices((device) => `${device.name} ${rootExtraOf(device).require_update}`),
    () => install(deviceOf('Study air'), firmware),
  ],
});
