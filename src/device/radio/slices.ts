import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { put, slice } from '../../app/slice';
import { getTypeSerial, serialOf } from './serials';

const hsrfInitial = {
  /** a radio code that a hub has learned last */
  dataLearn: null as string | null,
  /** what was chosen in the editors of scenes and automations */
  selectRfChildData: null as DeviceRecord | null,
  selectRfChildDataCollectionAuto: null as DeviceRecord | null,
  indexDeviceInCollectionAuto: null as number | null,
  /** 1 asks the screen of a hub to load its devices anew */
  statusLoadListRF: 0,
  isInScreenRfCenter: false,
};
type Hsrf = typeof hsrfInitial;

export const hsrfReducer = slice(hsrfInitial, {
  SET_DATA_LEARN_HSRF: put('dataLearn'),
  SET_INFO_SELECT_CHILD_HSRF: put('selectRfChildData'),
  SET_INFO_SELECT_CHILD_HSRF_AUTO: put('selectRfChildDataCollectionAuto'),
  SET_INDEX_SELECT_CHILD_HSRF_AUTO: put('indexDeviceInCollectionAuto'),
  SET_STATUS_LOAD_LIST_RF: put('statusLoadListRF'),
  SET_IS_IN_SCREEN_RF_CENTER: put('isInScreenRfCenter'),
});

const creator =
  <T>(type: string) =>
  (data: T) => ({ type, data });

export const setDataLearnHSRF = creator<Hsrf['dataLearn']>('SET_DATA_LEARN_HSRF');
export const setInfoSelectRfChildCollection = creator<Hsrf['selectRfChildData']>(
  'SET_INFO_SELECT_CHILD_HSRF',
);
export const setInfoSelectRfChildCollectionAuto = creator<Hsrf['selectRfChildDataCollectionAuto']>(
  'SET_INFO_SELECT_CHILD_HSRF_AUTO',
);
export const setIndexSelectRfChildCollectionAuto = creator<Hsrf['indexDeviceInCollectionAuto']>(
  'SET_INDEX_SELECT_CHILD_HSRF_AUTO',
);
export const setStatusLoadListRf = creator<number>('SET_STATUS_LOAD_LIST_RF');
export const setIsInRfCenterScreen = creator<boolean>('SET_IS_IN_SCREEN_RF_CENTER');

/** A radio device that a hub hears. */
export interface HeardSerial {
  id: Numeric;
  type?: Numeric;
}
/** The same with what the server knows of it; empty texts for nothing. */
export interface RfSerialEntry {
  id: string;
  type_name: string | number;
  type: string | number;
}

const calibRfChildInitial = {
  /** serials heard while staff register devices */
  rfList: [] as Numeric[],
  listSerial: [] as HeardSerial[],
  listSerialShow: [] as RfSerialEntry[],
  isCalibing: false,
  isDelete: false,
};

const isSame =
  (wanted: { id: Numeric }) =>
  ({ id }: { id: Numeric }) =>
    equalVal(id, wanted.id);

export const CalibRfChildReducer = slice(calibRfChildInitial, {
  START_CALIB_RF_NEARBY: (state, { data }: { data: boolean }) => ({
    ...state,
    isCalibing: data,
    rfList: data ? [] : state.rfList,
  }),
  ADD_RF_NEARBY: (state, { data }: { data: Numeric }) =>
    state.rfList.includes(data) ? state : { ...state, rfList: [...state.rfList, data] },
  ADD_SERIAL_NEARBY: (state, { data }: { data: HeardSerial }) =>
    state.listSerial.some(isSame(data))
      ? state
      : { ...state, listSerial: [...state.listSerial, data] },
  UPDATE_SERIAL_DEVICE: (state, { data }: { data: HeardSerial }) => ({
    ...state,
    listSerial: state.listSerial.map((entry) =>
      isSame(data)(entry) ? { ...entry, type: data.type } : entry,
    ),
  }),
  SET_LIST_SERIAL_NEARBY: (state) => ({ ...state, listSerial: [] }),
  UPDATE_INFO_SERIAL: (state, { data }: { data: { id: string; type: string }[] }) => ({
    ...state,
    listSerialShow: data.map(({ id, type }) => ({
      id: serialOf({ root_id: id }),
      type_name: getTypeSerial('name', type),
      type: getTypeSerial('id', type),
    })),
  }),
  REMOVE_SERIAL_IN_LIST_RF_NEARBY: (state, { data }: { data: HeardSerial }) => ({
    ...state,
    listSerial: state.listSerial.filter((entry) => !isSame(data)(entry)),
    listSerialShow: state.listSerialShow.filter((entry) => !isSame(data)(entry)),
  }),
  SET_DELETE_RESULT: put('isDelete'),
});

export const setStartCalibRfChildCalib = creator<boolean>('START_CALIB_RF_NEARBY');
export const addRFNearbyCalib = creator<Numeric>('ADD_RF_NEARBY');
export const addSerialNearby = creator<HeardSerial>('ADD_SERIAL_NEARBY');
export const updateSerial = creator<HeardSerial>('UPDATE_SERIAL_DEVICE');
export const resetListSerialNearby = () => ({ type: 'SET_LIST_SERIAL_NEARBY' });
/** Of each serial its root id and the kind under which the server knows it. */
export const updateInfoSerial = creator<{ id: string; type: string }[]>('UPDATE_INFO_SERIAL');
export const removeRFNearby = creator<HeardSerial>('REMOVE_SERIAL_IN_LIST_RF_NEARBY');
export const setResultDeleteRF = creator<boolean>('SET_DELETE_RESULT');

declare module '../../app/store' {
  interface RootState {
    hsrf: Hsrf;
    calibRfChild: typeof calibRfChildInitial;
  }
}
