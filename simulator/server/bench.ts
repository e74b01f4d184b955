import type { Device, Model } from '../devices/device';
import { breaker, breakerV3, type EnergyState, meter } from '../devices/energy';
import { wifiDoorSensor } from '../devices/sensors';
import { infoOf, wallSwitch, wallSwitchV3 } from '../devices/switches';
import { table } from '../world';
import { Refusal, type Requests } from './request';
import { asUser } from './sessions';

/** A breaker whose clock runs. */
const breakerWithClock: Model<EnergyState> = {
  ...breakerV3,
  answers: { ...breakerV3.answers, 105: (device) => ({ ...infoOf(device), rtc: 1 }) },
};

/** In the factory it stays awake, and answers. */
const awakeDoorSensor = {
  ...wifiDoorSensor,
  answers: { 105: () => ({ streng: -58, ssid: 'Factory' }) },
};

interface OnBench {
  device: Device;
  name: string;
  more?: object;
}

/** The devices that still belong to the factory's account. The last breaker has no power. */
const devices = table((world): OnBench[] => {
  const put = <S>(model: Model<S>, name: string, channels = 1, more?: object): OnBench => {
    const device = world.newDevice(model, channels);
    world.connect(device, `factory/${device.id}`);
    return { device, name, more };
  };
  const unplugged = put(breaker, 'Breaker 2');
  unplugged.device.mood = 'silent';
  return [
    put(breaker, 'Breaker 1'),
    unplugged,
    put(meter, 'Meter 1'),
    put(breakerWithClock, 'Breaker V3'),
    put(breakerV3, 'Breaker without clock'),
    put(wallSwitch, 'Switch 1', 3),
    put(wallSwitchV3, 'Switch 2', 4),
    put(awakeDoorSensor, 'Door sensor', 1, { calibResult: 2 }),
  ];
});

const STAFF = 1;

const list = asUser(({ world, user, fields: { type } }) => {
  if (user.role_id !== STAFF)
    throw new Refusal({ en: 'Only for staff.', vi: 'Chỉ dành cho nhân viên.' });
  return devices(world)
    .filter(({ device }) => !type || device.model.kind === type)
    .map(({ device, name, more }) => ({
      ...{ id: device.id, type: device.model.kind, name, root_extra: '' },
      ...{ topicsub: device.topic, topicpub: `${device.topic}/ok` },
      ...more,
    }));
});

/** The test bench of the maker's staff. */
export const bench: Requests = {
  'Device/getListDeviceOfDefaultUser': list,
  'Device/getListDeviceOfDefaultUserByType': list,
};
