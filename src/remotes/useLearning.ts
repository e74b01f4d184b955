import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { useAppDispatch, useAppSelector } from '../app/store';
import { translate } from '../app/texts/translate';
import { checkOnline } from '../device/DeviceStatus';
import { learnFrom } from '../device/learning';
import { MQTTControl } from '../device/mqtt/send';
import { tellHub } from './tellHub';
import { transmitterOf } from './transmitters';

/**
 * Lets a hub learn a key from an old remote. It listens until it hears one or is told to stop, which also happens
 * when the component goes.
 */
export function useLearning(device: DeviceRecord, onLearn: (code: string) => void) {
  const hub = transmitterOf(device);
  const dispatch = useAppDispatch();
  const code = useAppSelector(hub.learned);
  const [isWaiting, setWaiting] = useState(false);
  const forget = useRef(() => {});

  const stop = () => {
    if (!isWaiting) return;
    forget.current();
    setWaiting(false);
    if (hub.stop) MQTTControl.send(device, hub.stop(device));
  };

  const start = () => {
    if (!checkOnline(device)) return flashMessageShowWarning(translate('deviceOffLine'));
    // What was learned for another key, or for nobody.
    dispatch(hub.keepLearned(null));
    // It says nothing of it until it has heard a key.
    const isSent = tellHub(device, hub.learn(device), (answer) => {
      if (answer) return;
      forget.current();
      setWaiting(false);
    });
    if (!isSent) return flashMessageShowError(translate('warningNotInternet'));
    forget.current = learnFrom(device.topicpub);
    setWaiting(true);
  };

  const take = useEffectEvent((learned: string) => {
    if (!isWaiting) return;
    stop();
    dispatch(hub.keepLearned(null));
    onLearn(learned);
  });
  useEffect(() => {
    if (code) take(code);
  }, [code]);

  const leave = useEffectEvent(stop);
  useEffect(() => () => leave(), []);

  return { isWaiting, start, stop };
}
