import { POWER_ON } from '../app/constants/remotes';
import { KEY_NAME_AC } from '../app/constants/routes';
import { equalVal } from '../app/helpers/values';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import type { DeviceTimers } from '../device/timers';
import { AC_CHOICES, abilitiesOf, acCommand, whyNot } from './airConditioner';
import { faceOf } from './options';
import type { AcChoice, AcState } from './records';

const brandOf = ({ brand }: DeviceRecord) => brand?.id ?? 0;

/** How an air-conditioner is set then. It is chosen on its remote. */
export const acTimers: DeviceTimers<AcState> = {
  choices: () => [],
  openPicker: (device, picked, onPick) =>
    RootNavigator.navigate(KEY_NAME_AC, { deviceId: device.id, picked, onPick }),
  textOf(device, state) {
    if (!equalVal(state.power, POWER_ON)) return translate('alarm.turnOff');
    const abilities = abilitiesOf(device);
    const nameOf = (choice: AcChoice) =>
      faceOf(
        choice,
        abilities[choice]?.find(({ code }) => equalVal(code, state[choice] ?? '')),
      ).name;
    return [translate('alarm.turnOn'), `${state.temp}°C`, nameOf('mode'), nameOf('fan')]
      .filter(Boolean)
      .join(', ');
  },
  command: (device, state, source) => acCommand(device, brandOf(device), state, source),
  whyNot(device, frame) {
    const state = acTimers.read(device, frame);
    return state && whyNot(device, state);
  },
  read(_, frame) {
    if (frame.power === undefined) return;
    const member = (name: string) => Number(frame[name] ?? -1);
    return {
      ...{ power: member('power'), temp: member('temp'), mode: member('mode'), fan: member('fan') },
      ...Object.fromEntries(
        AC_CHOICES.filter((name) => frame[name] !== undefined).map((name) => [name, member(name)]),
      ),
    };
  },
};
