import { slice } from '../app/slice';

const fanWifiInitial = { settingFanPercent: 0 };
export const FanWifiReducer = slice(fanWifiInitial, {});

declare module '../app/store' {
  interface RootState {
    fanWifi: typeof fanWifiInitial;
  }
}
