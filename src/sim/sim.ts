import { equalVal, isPhoneNumber } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import { type TextKey, translate } from '../app/texts/translate';
import { pause } from '../app/waiting';
import { askDevice } from '../device/ask';
import { checkOnline } from '../device/DeviceStatus';
import { extraOf } from '../device/extraOf';
import type { DeviceReply } from '../device/family';
import { MqttControlNew } from '../device/mqtt/send';
import { getOperatorName } from '../device/requests';
import { updateDevice } from '../device/slices/room';
import { SimCmdNew } from './SimCmdNew';

declare module '../app/records' {
  interface DeviceRecord {
    /** number of its SIM card, as it knows it */
    phone?: Numeric;
    operator?: Numeric;
    /** sort of mobile network */
    net?: Numeric;
    /** of its input: 1 a button, 2 a state, and what its channel does when that begins and ends */
    mode?: Numeric;
    raise?: Numeric;
    faill?: Numeric;
    /** who may command it by SMS */
    phoneListControlSms?: Numeric[];
  }
}

const networks: Record<string, string> = { 1: '2G', 2: '3G', 3: 'LTE' };
export const getNetType = (net: unknown) => networks[String(net)] ?? 'UnKnow';

/** The number of its SIM card, as the device or else the server knows it. */
export function getPhoneOfSim(device: DeviceRecord): string {
  const known = extraOf(device).sim_info as { phone?: Numeric } | undefined;
  return String(device.phone || known?.phone || '');
}

export const getLevelSignal = (device: DeviceRecord) =>
  checkOnline(device)
    ? `${device.streng} - ${getNetType(device.net)} - ${getOperatorName(device.operator)}`
    : translate('lostConnect');

// Codes of the mobile networks.
export const BALANCE = '*101#';
const ownNumber: Record<string, string> = {
  [SimCmdNew.VAL_SIM_VINAPHONE]: '*110#',
  [SimCmdNew.VAL_SIM_VIETNAMOBILE]: '*110#',
  [SimCmdNew.VAL_SIM_MOBILEPHONE]: '*0#',
};
export const codeOfOwnNumber = ({ operator }: DeviceRecord) =>
  ownNumber[String(operator)] ?? BALANCE;

/** One operator tells the number together with the balance. */
export const getTitleMenuCheckMoney = ({ operator }: DeviceRecord): TextKey =>
  equalVal(operator ?? 0, SimCmdNew.VAL_SIM_VIETTEL) ? 'sim.checkMoneyAndPhone' : 'sim.checkMoney';

/** ms that a mobile network may take */
const NETWORK = 60_000;
/** ms after the server's answer, when the device listens again */
const READY = 700;

/** The server finds the number of the SIM card in what the network says; the device then keeps it. */
async function learnNumber(device: DeviceRecord, sms: string) {
  const { data } = await RequestClient.getP<{ phone?: Numeric } | null>(
    ApiUrlTable.parsePhoneNumberFromUSSD(),
    { typeSim: device.operator ?? '', sms },
  );
  const phone = String(data?.phone ?? '');
  if (!isPhoneNumber(phone)) return;
  await pause(READY);
  MqttControlNew.sendCmd(device, SimCmdNew.getCmdSetPhoneOfSim(device.root_type, phone));
}

/** Dials a code with the SIM card of a device, and gives what the network says. */
export async function runUssd(device: DeviceRecord, code: string): Promise<string> {
  const command = SimCmdNew.getCmdRunUssd(device.root_type, code);
  const { sms } = await askDevice({ device, command, timeout: NETWORK });
  const text = String(sms ?? '');
  learnNumber(device, text).catch(() => {});
  return text;
}

// The input. What its edges do is told together with the channel.
const STATES = 3;
export const inputStates: readonly TextKey[] = ['keepStable', 'on', 'off'];
export const inputStateOf = (told: Numeric | undefined) => Number(told ?? 0) % STATES;
export const withChannel = ({ index_in_root }: DeviceRecord, state: number) =>
  (Number(index_in_root) - 1) * STATES + state;

export const BUTTON = 1;
export const STATE = 2;
export function getNameInputOption({ mode, raise, faill }: DeviceRecord): string {
  if (equalVal(mode ?? 0, BUTTON)) return translate('modeButton');
  if (!equalVal(mode ?? 0, STATE)) return '';
  const name = (told: Numeric | undefined) => translate(inputStates[inputStateOf(told)] ?? 'off');
  return `${translate('raise')}: ${name(raise)}\n${translate('faill')}: ${name(faill)}`;
}

/** Reads what only devices with a SIM card say. */
export function simTold({ device, devices, frame }: DeviceReply) {
  const code = Number(frame[device.root_type]);
  const change = (records: DeviceRecord[], told: Partial<DeviceRecord>) => {
    for (const record of records) appStore.dispatch(updateDevice(Object.assign(record, told)));
  };
  if (code === SimCmdNew.SIM_GET_LIST_PHONE_CONTROL_SMS && Array.isArray(frame.phones))
    change(devices, { phoneListControlSms: frame.phones });
  if (code === SimCmdNew.RESULT_ADD_PHONE_OF_SIM && frame.phone)
    change(devices, { phone: String(frame.phone) });
  if (code === SimCmdNew.INPUT_MODE && equalVal(frame.result as Numeric, 1)) {
    const { mode, raise, faill } = frame as Pick<DeviceRecord, 'mode' | 'raise' | 'faill'>;
    const channel = Math.floor(Number(raise) / STATES) + 1;
    change(
      devices.filter(({ index_in_root }) => equalVal(index_in_root, channel)),
      { mode, raise, faill },
    );
  }
}
