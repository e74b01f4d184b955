import { slice } from '../app/slice';

/** `value` is the day's code in weekly conditions. */
const weekdays = [
  { id: 1, title: 'mon', value: 2, status: true },
  { id: 2, title: 'tue', value: 3, status: true },
  { id: 3, title: 'wed', value: 4, status: true },
  { id: 4, title: 'thu', value: 5, status: true },
  { id: 5, title: 'fri', value: 6, status: true },
  { id: 6, title: 'sat', value: 7, status: true },
  { id: 7, title: 'sun', value: 1, status: true },
];

const collectionInitial = {
  collectionSuggest: [] as unknown[],
  collectionBase: null as unknown[] | null,
  collectionAuto: null as unknown[] | null,
  listAction: [] as unknown[],
  listCondition: [] as unknown[],
  listStair: [] as unknown[],
  listCollectionAutoLAN: [] as unknown[],
  listCollectionAutoLanWithGateway: {} as Record<string, unknown>,
  detailCollectionAutoLAN: null as unknown,
  deviceConnect: null as unknown,
  deviceSwitch: null as unknown,
  deviceSwGate: null as unknown,
  deviceGate: null as unknown,
  deviceRadaLinkCollection: [] as unknown[],
  deviceButtonCollection: [] as unknown[],
  countAutoRun: 0,
  listStairLan: [] as unknown[],
  listStairLanWithGateway: {} as Record<string, unknown>,
  listDeviceStairLan: [] as unknown[],
  stateSetupDeviceLan: false,
  statusResponseCollection: {} as Record<string, unknown>,
  statusGetDetailCollectionLAN: false,
  dataDay: weekdays,
  dataActionAC: {} as Record<string, unknown>,
  dataActionButton: {} as Record<string, unknown>,
  colorCollectionBase: '#12743F',
  suggestCollectionPress: null as unknown,
  suggestCollectionAuto: null as unknown,
  suggestCollectionOffline: null as unknown,
  dataLinkAtmWithSwitch: null as unknown,
  isShowModalTimeCollection: false,
  isShowModalTimeLoopCollection: false,
  isHideButtonDoneSelectDeviceCollection: false,
};
export const collectionReducer = slice(collectionInitial, {});

declare module '../app/store' {
  interface RootState {
    collection: typeof collectionInitial;
  }
}
