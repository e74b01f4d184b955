import type { Id } from '../../app/records';
import { put, slice } from '../../app/slice';

/** What the server proposes to do with a device. */
export interface SuggestionItem {
  id: number;
  /** route key of the screen on which it is done */
  key: string;
  title: string;
  content: string;
  /** 1 once it has been opened */
  is_show: number;
}

interface SuggestState {
  /** of the device whose suggestions were loaded last; null until there are any known */
  listSuggest: SuggestionItem[] | null;
  /** the one that was opened last, while its screen may still report it done */
  idSuggestSelect: Id | null;
  /** it has been reported done, which happens once */
  actionDone: boolean;
}

declare module '../../app/store' {
  interface RootState {
    suggest: SuggestState;
  }
}

export const suggestReducer = slice<SuggestState>(
  { listSuggest: null, idSuggestSelect: null, actionDone: false },
  {
    SET_DATA_SUGGEST: put('listSuggest'),
    SET_ID_DATA_SUGGEST: put('idSuggestSelect'),
    SET_ACTION_SUGGEST_DONE: put('actionDone'),
    SET_CHECK_SUGGEST_IS_VIEW: (state, { id }: { id: Id }) => ({
      ...state,
      listSuggest:
        state.listSuggest?.map((item) => (item.id === id ? { ...item, is_show: 1 } : item)) ?? null,
    }),
  },
);

export const setListDataSuggest = (data: SuggestionItem[]) => ({ type: 'SET_DATA_SUGGEST', data });
export const setIdDataSuggest = (data: Id | null) => ({ type: 'SET_ID_DATA_SUGGEST', data });
export const setActionSuggestDone = (data: boolean) => ({ type: 'SET_ACTION_SUGGEST_DONE', data });
export const setSuggestIsView = (id: Id) => ({ type: 'SET_CHECK_SUGGEST_IS_VIEW', id });
