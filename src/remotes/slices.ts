import { slice } from '../app/slice';

const irInitial = {
  listBrandAC: null as unknown,
  listBrandTV: null as unknown,
  result: false as unknown,
  dataLearn: null as unknown,
  listIrChild: [] as unknown[],
  dataLearnAuto: null as unknown,
  dataAcTemp: null as unknown,
};
export const irReducer = slice(irInitial, {});

declare module '../app/store' {
  interface RootState {
    ir: typeof irInitial;
  }
}
