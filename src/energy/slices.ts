import type { DeviceRecord } from '../app/records';
import { slice } from '../app/slice';

const limits = { total_power: 0, limit_ampe: 0, limit_volt: 0, low_volt: 0 };
const usage = { graph_data: { '00:00': 0 }, total_power: 0, setting_limit: limits };
const meterUsage = { ...usage, setting_limit: { ...limits, limit_currleak: 0 } };
const measurements: Record<string, { calibValue1: unknown; calibValue2: unknown }> = {
  deviceIdTmp: { calibValue1: 0, calibValue2: 0 },
};
const noReading = {
  voltages: 0,
  currents: 0,
  activepowers: 0,
  temperature: 0,
  alpha: 0,
  vol_coef: 0,
  cur_coef: 0,
  Q_total: 0,
  curr_leak: 0,
};

const atmInitial = {
  currentKwh: 0,
  dataCurrentInfo: {} as Record<string, unknown>,
  dataInfo: usage,
  isSettingOverStatus: false,
  isDeleteElectricStatus: false,
  calib: measurements,
  calibSaveHSSuccess: false,
  listDevice: [] as unknown[],
  setHeSoDeviceMain: 0,
  infoHeso: { 'pell/init/sub': {} } as Record<string, unknown>,
};
export const atmReducer = slice(atmInitial, {});

const elMeterInitial = {
  currentKwh: 0,
  dataCurrentInfo: noReading,
  dataInfo: meterUsage,
  listDevice: [] as unknown[],
  isSettingOverStatus: false,
  isDeleteElectricStatus: false,
  calib: measurements,
  calibSaveHSSuccess: false,
  setHeSoDeviceMain: 0,
  infoHeso: { 'pell/init/sub': {} } as Record<string, unknown>,
  loadingLeakage: false,
};
export const elMeterReducer = slice(elMeterInitial, {});

const calibDeviceInitial = {
  currentKwh: 0,
  dataCurrentInfo: noReading,
  dataInfo: meterUsage,
  listDevice: [] as unknown[],
  isSettingOverStatus: false,
  isDeleteElectricStatus: false,
  calib: {} as Record<string, unknown>,
  calibSaveHSSuccess: {} as Record<string, unknown>,
  setHeSoDeviceMain: {} as Record<string, unknown>,
  currentDataByDevice: {} as Record<string, unknown>,
  infoHeso: {} as Record<string, unknown>,
  calibSaveResult: true,
  loadingLeakage: false,
};
export const calibDeviceReducer = slice(calibDeviceInitial, {});

const optimalElectricInitial = { device: null as DeviceRecord | null, loading: false };
export const optimalElectricReducer = slice(optimalElectricInitial, {});

declare module '../app/store' {
  interface RootState {
    atm: typeof atmInitial;
    elMeter: typeof elMeterInitial;
    calibDevice: typeof calibDeviceInitial;
    optimalElectric: typeof optimalElectricInitial;
  }
}
