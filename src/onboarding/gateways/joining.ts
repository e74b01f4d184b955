import { KEY_NAME_GATEWAY_CHILD_CONFIG_SCREEN } from '../../app/constants/routes';
import { FlagGlobal, FlagGlobalSensorWithoutHS } from '../../app/flags';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { linkTo } from '../../bluetooth/links';
import { BluetoothControlNew } from '../../bluetooth/manager';
import {
  resetGatewayReducer,
  STEP_1_SEND_INFO,
  STEP_2_SAVE_SEVER,
  setStepConfigDeviceChild,
} from '../../device/lan/slices';
import type { Peripheral } from '../../platform/bluetooth/types';

const { dispatch } = appStore;

export interface ChildConfigParams {
  /** for a device that was found nearby */
  isConfigNew?: boolean;
  /** It was begun on the gateway's own page, to which it leads back. */
  isFromGateway?: boolean;
}

/** how the last one was begun */
let begin = () => {};
/** Tries it once more, or goes on with the next device. */
export const beginAgain = () => begin();

/** the device nearby that the phone itself speaks with */
let near: Peripheral | undefined;
/** Lets it go: while it is linked nobody finds it, and the phone links no device of the house. */
export const endJoining = () => near && linkTo(near.id)?.close();

function start(act: () => void, params?: ChildConfigParams, found?: Peripheral) {
  endJoining();
  near = found;
  begin = () => {
    // One that has said nothing is still linked.
    endJoining();
    dispatch(resetGatewayReducer());
    act();
  };
  begin();
  RootNavigator.navigate(KEY_NAME_GATEWAY_CHILD_CONFIG_SCREEN, params);
}

/** Adds a device that the gateway has found: the next one that asks is given its keys, by this phone. */
export const onConfigDeviceNew = (gateway: DeviceRecord, params?: ChildConfigParams) =>
  start(() => {
    FlagGlobal.deviceGatewayConfig = gateway;
    dispatch(setStepConfigDeviceChild(STEP_1_SEND_INFO));
  }, params);

/** Adds a device nearby, which gets the gateway's keys from the phone. Others that ask have to wait. */
export const onConfigDeviceNewByNewTypeConfig = (gateway: DeviceRecord, found: Peripheral) =>
  start(
    () => {
      FlagGlobal.deviceGatewayConfig = gateway;
      BluetoothControlNew.connectDeviceMesh(found);
    },
    { isConfigNew: true },
    found,
  );

/** Adds a device nearby that is to work without a gateway. */
export const onConfigDeviceWithOutHsConfig = (found: Peripheral) =>
  start(
    () => {
      FlagGlobalSensorWithoutHS.deviceSensorWithOutHSConfig = true;
      BluetoothControlNew.connectDeviceMesh(found, true, true, true);
      dispatch(setStepConfigDeviceChild(STEP_2_SAVE_SEVER));
    },
    { isConfigNew: true },
    found,
  );
