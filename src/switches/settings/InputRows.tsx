import { ROOT_TYPE_SWINPUT, ROOT_TYPE_SWINPUT_V2 } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import { checkOnline } from '../../device/DeviceStatus';
import { SwitchCmd } from '../../device/frames/SwitchCmd';
import { mayTellSetting } from '../../device/maySet';
import { MQTTControl } from '../../device/mqtt/send';

const AC = 0;
const DC = 1;
const NOTHING = 0;
const TURN_ON = 1;
const TURN_OFF = 2;
const actions = [
  { value: TURN_ON, text: 'on' },
  { value: TURN_OFF, text: 'off' },
  { value: NOTHING, text: 'ATM.actionNone' },
] as const;

const actionOf = ({ inputs }: DeviceRecord, pin: number, condition: number) =>
  inputs?.[pin]?.setting[condition - 1]?.act;

function setAction(device: DeviceRecord, pin: number, condition: number, action: number) {
  const { root_type } = device;
  MQTTControl.send(
    device,
    SwitchCmd.sendSettingInputPin(root_type, currentUser()?.id, pin, condition, action),
  );
}

/** What an input module does when its inputs change. */
export function InputRows({ device }: { device: DeviceRecord }) {
  if (device.root_type !== ROOT_TYPE_SWINPUT && device.root_type !== ROOT_TYPE_SWINPUT_V2)
    return null;
  const mayChange = () => mayTellSetting(device);
  const follows = actionOf(device, AC, 1) === TURN_ON && actionOf(device, AC, 2) === TURN_OFF;
  return (
    <>
      <SettingSwitch
        icon="tune-vertical-variant"
        text={translate('switch.inputAc')}
        sub={translate('textSWInputSub')}
        value={follows}
        mayChange={mayChange}
        onChange={(isOn) => {
          setAction(device, AC, 1, isOn ? TURN_ON : NOTHING);
          setAction(device, AC, 2, isOn ? TURN_OFF : NOTHING);
        }}
      />
      {([1, 2] as const).map((condition) => {
        const now = actionOf(device, DC, condition);
        const name = actions.find(({ value }) => value === now)?.text ?? 'ATM.actionNone';
        return (
          <SettingChoice
            key={condition}
            icon="circle"
            text={translate(condition === 1 ? 'switch.inputDcGreen' : 'switch.inputDcRed')}
            sub={translate(checkOnline(device) && device.inputs ? name : 'lostConnect')}
            choices={actions.map(({ value, text }) => ({ value, text: translate(text) }))}
            mayChange={mayChange}
            onChoose={(action) => setAction(device, DC, condition, action)}
          />
        );
      })}
    </>
  );
}
