import { slice } from '../app/slice';

const linkInitial = {
  listLinkSensorFromHS: [] as unknown[],
  listLink: [] as unknown[],
  listLinkDevice: [] as unknown[],
  listDeviceSupport: [] as unknown[],
  groupDevice: [] as unknown[],
  groupDeviceLinkRada: [] as unknown[],
  isLinkSuccess: 0,
  listSensorLink: [] as unknown[],
  listSensorLinkWithOutHS: [] as unknown[],
  listRadaLinkOffline: [] as unknown[],
  listRadaLinkSwitchBle: [] as unknown[],
  dataSensorWaitConfig: null as unknown,
  linkSensorReload: false,
  listSensorDevice: [] as unknown[],
  listSensor: [] as unknown[],
  stateConnectForBle: 0,
  countConnectBle: 0,
  statusCheckDeleteSensor: 0,
  statusCheckDelaySensor: 0,
  statusCheckTimerSensor: 0,
  stateEnableDeviceBluetooth: 0,
  listZelLinkSwitchFail: [] as unknown[],
  dataInfoConnect: [] as unknown[],
  detailLinkRadaOffline: null as unknown,
  arrayCheckAllowLinkRadaOffline: [] as unknown[],
  groupDeviceLinkRadaBle: [] as unknown[],
  stateReload: false,
  listLinkZelOffline: [] as string[],
  patches: {} as Record<string, unknown>,
  mergedData: {} as Record<string, unknown>,
  linkZelR6: {} as Record<string, unknown>,
};
export const linkDeviceReducer = slice(linkInitial, {});

declare module '../app/store' {
  interface RootState {
    link: typeof linkInitial;
  }
}
