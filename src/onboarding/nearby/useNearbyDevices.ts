import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { useAppSelector } from '../../app/store';
import type { TextKey } from '../../app/texts/translate';
import { pause } from '../../app/waiting';
import { deviceBehind } from '../../bluetooth/connections';
import { askForBluetooth, mayLookAround, whatIsMissing } from '../../bluetooth/grants';
import { discoverNewDevice, type ScannedDevice } from '../../bluetooth/newDevices';
import { Search } from '../../bluetooth/search';
import { checkOnline } from '../../device/DeviceStatus';

/** seconds */
const SEARCH = 12;

interface Look {
  /** ms that a screen waits which only mentions the devices. It asks for no permission. */
  after?: number;
  isNeeded?: boolean;
}

/**
 * Looks around for devices that can be set up, whenever the screen comes to the front. A device of the house
 * is one of them only while nobody reaches it: it may have been reset.
 */
export function useNearbyDevices({ after = 0, isNeeded = true }: Look = {}) {
  const isBluetoothOn = useAppSelector(
    ({ bluetoothControlReducer }) => bluetoothControlReducer.stateBluetoothOfDevice,
  );
  const [found, setFound] = useState<ScannedDevice[]>([]);
  const [state, setState] = useState<'searching' | 'done' | 'notAllowed'>('done');
  const [round, setRound] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each round is a new search
  const search = useCallback(() => {
    if (!isBluetoothOn || !isNeeded) return;
    const seen = new Set<string>();
    const around = new Search(
      (peripheral) => {
        if (seen.has(peripheral.id)) return;
        const device = discoverNewDevice(peripheral);
        if (!device) return;
        seen.add(peripheral.id);
        setFound((list) => [...list, device]);
      },
      () => setState('done'),
    );
    let isOver = false;
    const begin = async () => {
      setFound([]);
      setState('searching');
      if (after) await pause(after);
      if (isOver) return;
      const isAllowed = await (after ? mayLookAround() : askForBluetooth());
      if (isOver) return;
      if (isAllowed) await around.start(SEARCH);
      else setState('notAllowed');
    };
    begin().catch(() => setState('done'));
    return () => {
      isOver = true;
      around.stop();
    };
  }, [isBluetoothOn, isNeeded, round, after]);
  useFocusEffect(search);

  const searchAgain = useCallback(() => setRound((last) => last + 1), []);
  // The devices of the house come and go.
  const devices = useAppSelector(
    () => found.filter((device) => !checkOnline(deviceBehind(device))),
    shallowEqual,
  );
  const obstacle: TextKey | undefined = !isBluetoothOn
    ? 'bluetooth.turnOnToScan'
    : state === 'notAllowed'
      ? whatIsMissing()
      : undefined;
  return { devices, isSearching: !obstacle && state === 'searching', obstacle, searchAgain };
}
export type NearbyDevices = ReturnType<typeof useNearbyDevices>;
