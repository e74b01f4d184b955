import type { Id } from '../../../app/records';
import { slice } from '../../../app/slice';
import type { Access } from './ways';

type AccessLists = Readonly<Record<string, readonly Access[]>>;

declare module '../../../app/store' {
  interface RootState {
    /** what opens the locks of the platform, by `accessKey` */
    lockAccess: AccessLists;
  }
}

/** Each way to open a lock has a list. */
export const accessKey = (deviceId: Id, method: number) => `${deviceId} ${method}`;

export const accessReducer = slice<AccessLists>(
  {},
  {
    SET_LOCK_ACCESS: (state, { key, data }: ReturnType<typeof setAccess>) => ({
      ...state,
      [key]: data,
    }),
  },
);

export const setAccess = (key: string, data: readonly Access[]) => ({
  ...{ type: 'SET_LOCK_ACCESS', key, data },
});
