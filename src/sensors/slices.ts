import { slice } from '../app/slice';

const hsrfInitial = {
  dataLearn: null as unknown,
  selectRfChildData: null as unknown,
  selectRfChildDataCollectionAuto: null as unknown,
  indexDeviceInCollectionAuto: null as unknown,
  statusLoadListRF: 0,
  isInScreenRfCenter: false,
};
export const hsrfReducer = slice(hsrfInitial, {});

const calibRfChildInitial = {
  rfList: [] as unknown[],
  listSerial: [] as unknown[],
  listSerialShow: [] as unknown[],
  isCalibing: false,
  isConnect: 0 as number | false,
  isDelete: false,
  isRfDeviceAllowAddToServer: 0,
  isRemoveDevice: 0,
};
export const CalibRfChildReducer = slice(calibRfChildInitial, {});

declare module '../app/store' {
  interface RootState {
    hsrf: typeof hsrfInitial;
    calibRfChild: typeof calibRfChildInitial;
  }
}
