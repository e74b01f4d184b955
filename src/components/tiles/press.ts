import { KEY_SWITCH_CONNECT_WITH_ATM } from '../../app/constants/energy';
import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import {
  onLongPressDevice,
  onPressControlDevice,
  onPressDevice,
  saveActionHistory,
} from '../../device/control';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { getDeviceInfo } from '../../device/lookup';
import { endHoldHint } from './holdHint';

/** What a press acts on: the tile may have been drawn from an older record. */
const withRecord = (act: (device: DeviceRecord) => void) => (id: Id) => {
  const device = getDeviceInfo(null, id);
  if (device) act(device);
};

/** In balance mode the meter decides when the channel is on. */
export const isLedByMeter = (device: DeviceRecord) =>
  equalVal(extraOf(device).reversal_elmeter, KEY_SWITCH_CONNECT_WITH_ATM) &&
  !FunctionCustom.isTypeATM(device.root_type) &&
  !FunctionCustom.isTypeElectricMeter(device.root_type);

/** ms by which the command goes ahead: a person waits for it, and for the report nobody does */
const AHEAD = 100;
const report = (device: DeviceRecord) => void setTimeout(() => saveActionHistory(device), AHEAD);

export const pressTile = withRecord((device) => {
  if (isLedByMeter(device))
    return flashMessageShowWarning(translate('ElMeter.warningDualMeterBalanceMode'));
  onPressDevice(device);
  report(device);
});

export const longPressTile = withRecord((device) => {
  endHoldHint();
  onLongPressDevice(device);
  report(device);
});

/** A hub is never asked about, nor led by a meter. */
export const pressHub = withRecord((device) => {
  onPressControlDevice(device);
  report(device);
});
