import { slice } from '../app/slice';

const dLedInitial = {
  index: null as unknown,
  netkey: null as unknown,
  isWaitIndex: false,
  isWaitChangeRoot: false,
  mac_node: null as unknown,
  isWaitMacNode: 0,
  isWaitConfigNewRoot: 0,
  isWaitGetInfoLed: 0,
  isWaitDelChild: 0,
  stateUpdate: { result: 3, index_update: -1 },
  updateDone: { result: null as unknown, ls_fail: [] as number[] },
  isWaitCmd3: 0,
  isWaitGetInfoListLed: 0,
  stepConfig: 1,
  isTurn: 1,
  configData: [] as unknown[],
  dledRfId: null as unknown,
  groupDevices: { groupId: null as unknown, groupDevs: [] as number[] },
  groupAvailableMap: {} as Record<string, unknown>,
  setLinkDevice: {} as Record<string, unknown>,
  linkCommandStatus: {} as Record<string, unknown>,
  daliScan: { nodeCount: null as unknown, nodes: [] as unknown[], indexList: [] as number[] },
  stepScanDled: 0,
  flagScan: false,
  flagTopic: false,
};
export const DledReducer = slice(dLedInitial, {});

declare module '../app/store' {
  interface RootState {
    dLed: typeof dLedInitial;
  }
}
