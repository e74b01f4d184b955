import { formatMoney } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { useAppSelector } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Frame } from '../device/family';
import { MqttControlNew } from '../device/mqtt/send';
import { ElMeterCmd } from './commands';
import { getInfoCurrentATM } from './requests';

/** What flows through a breaker or meter now. */
export interface EnergyCurrentInfo {
  /** root id of a meter */
  deviceId?: string;
  /** V */
  voltages: number;
  /** A */
  currents: number;
  /** W */
  activepowers: number;
  /** °C */
  temperature: number;
  /** kWh since it was made */
  Q_total: number;
  /** kWh that were fed back */
  Q_reverse_total?: number;
  /** mA */
  curr_leak?: number;
  // coefficients by which it measures; `alpha` in thousandths
  alpha: number;
  cur_coef?: number;
  vol_coef?: number;
}

/** One of two measurements by which a device is calibrated, as it has sent them. */
export interface CalibrationReading extends Frame {
  time?: number;
  /** ms; when it has arrived */
  getTime?: number;
}

/** The whole number with which a member begins; 0 without one. */
const wholeOf = (value: unknown) => Number.parseInt(String(value), 10) || 0;

export const readingOfBreaker = (frame: Frame): EnergyCurrentInfo => ({
  voltages: wholeOf(frame.voltages) / 10,
  currents: wholeOf(frame.currents) / 10,
  activepowers: wholeOf(frame.activepowers) / 10,
  temperature: wholeOf(frame.temperature) / 10,
  alpha: wholeOf(frame.alpha),
  Q_total: wholeOf(frame.Q_total) / 1000,
});

export const readingOfMeter = ({ root_id }: DeviceRecord, frame: Frame): EnergyCurrentInfo => ({
  deviceId: root_id,
  ...readingOfBreaker(frame),
  Q_reverse_total: wholeOf(frame.Q_reverse_total) / 1000,
  curr_leak: wholeOf(frame.curr_leak) / 10,
  cur_coef: wholeOf(frame.cur_coef),
  vol_coef: wholeOf(frame.vol_coef),
});

/** Asks a device what flows through it now. */
export function askReading(device: DeviceRecord) {
  if (FunctionCustom.isTypeATM(device.root_type)) getInfoCurrentATM(device);
  else MqttControlNew.sendCmd(device, ElMeterCmd.getInfoCurrentElMeter(device.root_type));
}

/** What a device has told last; undefined until it has. */
export const useReading = ({ id, root_id, root_type }: DeviceRecord) =>
  useAppSelector(({ atm, calibDevice }): EnergyCurrentInfo | undefined =>
    FunctionCustom.isTypeATM(root_type)
      ? atm.dataCurrentInfo[id]
      : calibDevice.currentDataByDevice[root_id],
  );

/** A measured value with as many decimals as say something. */
export const written = (value: number, decimals = 1): string =>
  formatMoney(value.toFixed(decimals));
