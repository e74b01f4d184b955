import { slice } from '../app/slice';

const simInitial = { status: 0 as unknown, idSim: '', isAwaiting: false, mode: 1 };
export const simReducer = slice(simInitial, {});

const phoneSMSInitial = {
  sms: null as string | null,
  status: 0,
  phoneList: [] as unknown[],
  phone: '',
};
export const settingPhoneSmsReducer = slice(phoneSMSInitial, {});

const TestSimsInitial = { data: [] as unknown[] };
export const TestSimReducer = slice(TestSimsInitial, {});

declare module '../app/store' {
  interface RootState {
    sim: typeof simInitial;
    phoneSMS: typeof phoneSMSInitial;
    TestSims: typeof TestSimsInitial;
  }
}
