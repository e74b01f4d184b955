import { COLLECTION_BG_COLORS } from '../app/constants/collections';
import { equalVal } from '../app/helpers/values';
import type { Id } from '../app/records';
import { put, slice } from '../app/slice';
import type { CollectionRecord } from './records';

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
  /** the scenes on the home screen, in their order */
  collectionSuggest: [] as CollectionRecord[],
  /** the scenes of the current house; null until they are known */
  collectionBase: null as CollectionRecord[] | null,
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
  colorCollectionBase: COLLECTION_BG_COLORS[0] as string,
  suggestCollectionPress: null as unknown,
  suggestCollectionAuto: null as unknown,
  suggestCollectionOffline: null as unknown,
  dataLinkAtmWithSwitch: null as unknown,
  isShowModalTimeCollection: false,
  isShowModalTimeLoopCollection: false,
  isHideButtonDoneSelectDeviceCollection: false,
};
type CollectionState = typeof collectionInitial;

export const collectionReducer = slice<CollectionState>(collectionInitial, {
  SET_COLLECTION_SUGGEST: put('collectionSuggest', 'collectionSuggest'),
  SET_COLLECTION_BASE: put('collectionBase', 'collectionBase'),
  REMOVE_COLLECTION_SUGGEST: (state, { id }: { id: Id }) => ({
    ...state,
    collectionSuggest: state.collectionSuggest.filter((entry) => !equalVal(entry.id, id)),
  }),
});

export const setCollectionBaseSuggest = (collectionSuggest: CollectionRecord[]) => ({
  type: 'SET_COLLECTION_SUGGEST',
  collectionSuggest,
});
export const setCollectionBase = (collectionBase: CollectionRecord[] | null) => ({
  type: 'SET_COLLECTION_BASE',
  collectionBase,
});

declare module '../app/store' {
  interface RootState {
    collection: CollectionState;
  }
}
