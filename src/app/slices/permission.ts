import { keep, put, RESET_USER, slice } from '../slice';

interface PermissionState {
  /** whether the app may reach devices in the local network; null until it was first asked */
  localNetworkGranted: boolean | null;
}

declare module '../store' {
  interface RootState {
    permission: PermissionState;
  }
}

export const permissionReducer = slice<PermissionState>(
  { localNetworkGranted: null },
  { [RESET_USER]: keep, SET_LOCAL_NETWORK_PERMISSION: put('localNetworkGranted', 'value') },
);

export const setLocalNetworkPermission = (value: boolean) => ({
  type: 'SET_LOCAL_NETWORK_PERMISSION',
  value,
});
