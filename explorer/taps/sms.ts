import type { Device } from '../../simulator/devices/device';
import { simSwitch } from '../../simulator/devices/simSwitch';
import { type DeviceRecord, deviceOf, labelled, routes, translate } from '../app';
import { wait } from '../engine/clock';
import { fields, press, refresh } from '../phone/screen';
import type { Build, Use } from './device';
import { onOff } from './uses';

/** ms between two steps in a dialog */
const PACE = 200;
const NUMBERS = ['0961234567', '0961234568'] as const;

/** The phone numbers from which a switch with a SIM card accepts commands */
export const smsNumbers: Build = (world, house, room) => {
  const name = 'Field pump';
  const device: Device = world.addDevice(house, room, simSwitch, [name]);
  const add = (phone: string): Use => ({
    what: `adds the number ${phone}`,
    wish: () => ({ [phone]: 'on' }),
    async act() {
      if (shown(deviceOf(name), phone) === 'on') return false;
      if (!press(translate('sim.addPhoneControlSms'))) return false;
      await wait(PACE);
      const field = fields().find(([label]) => label === translate('phoneNumber'))?.[1];
      field?.props.onChangeText(phone);
      await wait(PACE);
      return press(translate('add'));
    },
  });
  const remove = (phone: string): Use => ({
    what: `deletes the number ${phone}`,
    wish: () => ({ [phone]: 'off' }),
    async act() {
      if (!press(labelled('deletePhone', phone))) return false;
      await wait(PACE);
      return press(translate('delete'));
    },
  });
  const shown = ({ phoneListControlSms: list = [] }: DeviceRecord, phone: string) =>
    onOff(list.map(String).includes(phone));
  return {
    device,
    parts: Object.fromEntries(
      NUMBERS.map((phone) => [
        phone,
        {
          record: name,
          real: () => onOff(device.state.phones.includes(phone)),
          shown: (record) => shown(record, phone),
        },
      ]),
    ),
    uses: NUMBERS.flatMap((phone) => [add(phone), remove(phone)]),
    others: {},
    meaning: (frame) =>
      frame[device.frameKey] === 51 ? { [String(frame.phone)]: onOff(frame.action === 1) } : {},
    page: routes.KEY_NAME_LIST_PHONE_CONTROL_VIA_SMS,
    isSetting: true,
    async complete() {
      refresh();
      await wait(1000);
    },
  };
};
