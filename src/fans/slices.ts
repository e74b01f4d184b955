import { put, slice } from '../app/slice';

export const SETTING_CUSTOM_PERCENT = 'SETTING_CUSTOM_PERCENT';

const fanWifiInitial = {
  /** what became of the last change of the levels: 1 the fan has taken it, 2 it has refused */
  settingFanPercent: 0,
};
export const FanWifiReducer = slice(fanWifiInitial, {
  [SETTING_CUSTOM_PERCENT]: put('settingFanPercent'),
});
export const setSettingFanPercent = (data: number) => ({ type: SETTING_CUSTOM_PERCENT, data });

declare module '../app/store' {
  interface RootState {
    fanWifi: typeof fanWifiInitial;
  }
}
