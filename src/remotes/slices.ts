import type { DeviceRecord, Id } from '../app/records';
import { put, slice } from '../app/slice';
import type { Frame } from '../device/family';
import type { AcTimeLimit } from './limits';
import type { AcBrandEntry, AcState, TvBrandEntry } from './records';

const irInitial = {
  listBrandAC: null as AcBrandEntry[] | null,
  listBrandTV: null as TvBrandEntry[] | null,
  /** of the last command, as the hub told it */
  result: false as unknown,
  /** the code that a hub has learned last */
  dataLearn: null as string | null,
  /** the remotes of the hub on screen; null until they are known */
  listIrChild: null as DeviceRecord[] | null,
  /** what the hub has found out about the air-conditioner whose remote was pressed */
  dataLearnAuto: null as Frame | null,
  /** what a hub has told last of an air-conditioner; `id` is that of its record */
  dataAcTemp: null as (Partial<AcState> & { id: Id }) | null,
  /** by remote: the hours in which its air-conditioner may be used */
  acHours: {} as Record<Id, AcTimeLimit[]>,
};
export const irReducer = slice(irInitial, {
  SET_BRAND_AC: put('listBrandAC'),
  SET_BRAND_TV: put('listBrandTV'),
  SET_RESULT_IR: put('result'),
  RESET_RESULT_IR: (state) => ({ ...state, result: false }),
  SET_DATA_LEARN: put('dataLearn'),
  SET_DATA_LEARN_AUTO: put('dataLearnAuto'),
  SET_LIST_IR_CHILD: put('listIrChild'),
  SET_DATA_AC_TEMP: put('dataAcTemp'),
  SET_AC_HOURS: (state, { id, hours }: { id: Id; hours: AcTimeLimit[] }) => ({
    ...state,
    acHours: { ...state.acHours, [id]: hours },
  }),
});

type Ir = typeof irInitial;
export const setListBrandAC = (data: Ir['listBrandAC']) => ({ type: 'SET_BRAND_AC', data });
export const setListBrandTV = (data: Ir['listBrandTV']) => ({ type: 'SET_BRAND_TV', data });
export const setResultIR = (data: unknown) => ({ type: 'SET_RESULT_IR', data });
export const resetResultIR = () => ({ type: 'RESET_RESULT_IR' });
export const setDataLearn = (data: Ir['dataLearn']) => ({ type: 'SET_DATA_LEARN', data });
export const setDataLearnAuto = (data: Ir['dataLearnAuto']) => ({
  type: 'SET_DATA_LEARN_AUTO',
  data,
});
export const setListIRChild = (data: DeviceRecord[]) => ({ type: 'SET_LIST_IR_CHILD', data });
export const setDataAcTemp = (data: Ir['dataAcTemp']) => ({ type: 'SET_DATA_AC_TEMP', data });
export const setAcHours = (id: Id, hours: AcTimeLimit[]) => ({ type: 'SET_AC_HOURS', id, hours });

declare module '../app/store' {
  interface RootState {
    ir: Ir;
  }
}
