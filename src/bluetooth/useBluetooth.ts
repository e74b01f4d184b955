import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import { navigationRef, RootNavigator } from '../app/navigation/RootNavigator';
import type { DeviceRecord, Id } from '../app/records';
import { appStore, useAppSelector } from '../app/store';
import { translate } from '../app/texts/translate';
import { useIsInFront } from '../app/useIsInFront';
import { checkOnline } from '../device/DeviceStatus';
import { FunctionCustom } from '../device/FunctionCustom';
import { familyOf } from '../device/family';
import { kindOf } from '../device/kinds';
import { useDevice } from '../device/slices/room';
import { BluetoothHandler } from './BluetoothHandler';
import { askForBluetooth, tellWhatIsMissing } from './grants';
import { BluetoothControlNew } from './manager';
import { isOpenSensor } from './protocol';

/** ms before a screen looks for its device, and before it tries again */
const SOON = 50;
const AGAIN = 5000;

/** Locks are spoken to over Bluetooth alone. */
const isOnBroker = (device: DeviceRecord) =>
  !!appStore.getState().socket.socket?.isConnected() &&
  checkOnline(device) &&
  !FunctionCustom.isTypeSlock(device.root_type);

const followPages = (onChange: () => void) => navigationRef.addListener('state', onChange);
/** Is the screen on top about this device, as its settings are? */
const useIsOnItsPages = ({ id }: DeviceRecord) =>
  useSyncExternalStore(followPages, () => {
    const params = RootNavigator.navRef()?.getCurrentRoute()?.params as
      | { deviceId?: Id }
      | undefined;
    return equalVal(params?.deviceId, id);
  });

/** How a screen gets its link. */
interface Way {
  connect: (device: DeviceRecord) => void;
  stop?: () => void;
  /** attempts in a row, after which it is left to the person */
  attempts: number;
  /** the link ends when something else covers this screen, not only when it closes */
  endsOnBlur: boolean;
}

/** It would stay awake as long as it is linked. */
const isOnBattery = ({ root_type }: DeviceRecord) => !!kindOf(root_type)?.firmware?.isOnBattery;

/**
 * Links a device while its screen is shown, when the phone has to reach it by itself: after the device was
 * lost, on return to the app and when Bluetooth is switched on again, too.
 */
function useLink(given: DeviceRecord, { connect, stop, attempts, endsOnBlur }: Way) {
  const device = useDevice({ device: given }).device ?? given;
  const isFocused = useIsFocused();
  const isShown = useIsInFront() && isFocused;
  const isBluetoothOn = useAppSelector(
    ({ bluetoothControlReducer }) => bluetoothControlReducer.stateBluetoothOfDevice,
  );
  const isConnected = !!device.devicesBle;
  const isProcessing = !!device.isBleConnecting;
  const canLink = !FunctionCustom.isTypeDoorOnlyWifi(device.root_type);
  const isNeeded = isShown && isBluetoothOn && canLink && !isConnected && !isOnBroker(device);
  const tried = useRef(0);
  /** Android shows its question as another app: whoever says no would be asked again on his return. */
  const isRefused = useRef(false);
  const [wasSought, setWasSought] = useState(false);

  const link = async (isWished: boolean) => {
    isRefused.current = !(await askForBluetooth());
    if (isRefused.current) {
      // Nobody is told of a search that he has not asked for: it would cover that his door does not answer.
      if (isWished) tellWhatIsMissing();
    } else {
      familyOf(device.root_type)?.bluetooth?.wake?.(device);
      connect(device);
      setWasSought(true);
    }
  };
  const tryConnectToDevice = () => link(true);
  const letGo = () => {
    stop?.();
    BluetoothControlNew.disconnectByRootId(device.root_id);
  };
  const disconnect = () => {
    // Who ends the link does not want it back at once.
    tried.current = attempts;
    letGo();
  };

  /** Somebody has pressed the button for it, and is told when it was in vain. */
  const isWanted = useRef(false);
  const tellEnd = useEffectEvent(() => {
    if (isWanted.current && !isConnected)
      flashMessageShowWarning(
        isOpenSensor(device)
          ? translate('connectSmokeSensorError')
          : translate('bluetooth.connectFailed', { deviceName: device.name }),
      );
    isWanted.current = false;
  });
  const wasProcessing = useRef(false);
  useEffect(() => {
    if (wasProcessing.current && !isProcessing) tellEnd();
    wasProcessing.current = isProcessing;
  }, [isProcessing]);

  const attempt = useEffectEvent(() => {
    tried.current += 1;
    link(false);
  });
  useEffect(() => {
    if (!isShown || !isBluetoothOn) tried.current = 0;
    if (!isNeeded || isProcessing || isRefused.current || tried.current >= attempts) return;
    const timer = setTimeout(attempt, tried.current === 0 ? SOON : AGAIN);
    return () => clearTimeout(timer);
  }, [isShown, isBluetoothOn, isNeeded, isProcessing, attempts]);

  /** Switches with a clock stay linked: their tiles command them over Bluetooth. */
  const leave = useEffectEvent(() => {
    if (!FunctionCustom.isTypeKestiRtc(device.root_type)) letGo();
  });
  const isOnItsPages = useIsOnItsPages(device);
  const isLeft = !isFocused && !(isOnItsPages && !isOnBattery(device));
  useEffect(() => {
    if (isLeft && endsOnBlur) leave();
  }, [isLeft, endsOnBlur]);
  useEffect(() => () => leave(), []);

  return {
    isConnected,
    isProcessing,
    /** It has been looked for since the screen opened. */
    wasSought,
    /** the person's tap on the Bluetooth button */
    startScan: () => {
      // Locks tell it themselves.
      isWanted.current = !isConnected && !FunctionCustom.isTypeSlock(device.root_type);
      return isConnected ? disconnect() : tryConnectToDevice();
    },
    tryConnectToDevice,
    disconnect,
  };
}

/** For a screen that has a link of its own to its device, as those of gates. */
export function useBluetooth(device: DeviceRecord, endsOnBlur = true) {
  const [handler] = useState(() => new BluetoothHandler(device));
  return useLink(device, {
    connect: (record) => {
      handler.device = record;
      handler.start();
    },
    stop: () => handler.disconnect(),
    attempts: 20,
    endsOnBlur,
  });
}

/** Doors let one phone in at a time; what runs on a battery stays awake while it is linked. */
const isSoonLetGo = (device: DeviceRecord) =>
  FunctionCustom.isTypeDoor(device.root_type) || isOnBattery(device);

/**
 * For a screen that leaves the link to the manager. Not every device is let go when another screen covers it. With 0
 * attempts the phone links the device when the person asks for it, and never by itself.
 */
export const useBluetoothNew = (device: DeviceRecord, endsOnBlur = true, attempts = 3) =>
  useLink(device, {
    connect: (record) => BluetoothControlNew.startFindAndConnect(record),
    attempts,
    endsOnBlur: endsOnBlur && isSoonLetGo(device),
  });
