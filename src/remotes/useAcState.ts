import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { POWER_ON } from '../app/constants/remotes';
import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { checkOnline } from '../device/DeviceStatus';
import { getDeviceById } from '../device/lookup';
import { MQTTControl } from '../device/mqtt/send';
import { mayControl } from '../device/rights';
import { type AcResult, acCommand, setAcState, startingState, stateOf } from './airConditioner';
import { watchHub } from './hubSilence';
import type { AcAbilities, AcBrandEntry, AcState } from './records';

interface Use {
  /** the remote, or the hub while a brand is tried out */
  device: DeviceRecord;
  abilities: AcAbilities;
  brand?: AcBrandEntry;
  /** A state is only chosen, for a timer or a scene; nothing is sent. */
  isPicking: boolean;
  picked?: AcState;
}

/**
 * The state that the screen shows, and a way to change it. A change can wait for the next one: then one command
 * carries them all.
 */
export function useAcState({ device, abilities, brand, isPicking, picked }: Use) {
  const [state, setState] = useState<AcState>(() => {
    if (picked) return picked;
    const first = brand ? startingState(abilities) : stateOf(device);
    return brand || isPicking ? { ...first, power: POWER_ON } : first;
  });
  // Timers read the newest state, not that of the moment in which they were set.
  const latest = useRef(state);
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);

  const show = (next: AcState) => {
    latest.current = next;
    setState(next);
  };

  const send = () => {
    waiting.current = undefined;
    let result: AcResult;
    if (brand) {
      const command = acCommand(device, brand.brand, latest.current);
      result = command && MQTTControl.send(device, command) ? 'sent' : 'notSent';
      if (result === 'sent') watchHub(device);
    } else result = setAcState(device.id, latest.current);
    if (result === 'sent') return;
    if (result === 'notLearned') flashMessageShowWarning(translate('ac.notLearned'));
    else flashMessageShowError(translate('warningNotInternet'));
    if (!brand) show(stateOf(getDeviceById(device.id) ?? device));
  };

  /** False when he may not, or nobody would hear it; he has been told then. */
  const mayChange = (): boolean => {
    if (isPicking) return true;
    if (!brand && !mayControl(device)) return false;
    if (checkOnline(device)) return true;
    flashMessageShowWarning(translate('deviceOffLine'));
    return false;
  };

  /** `delay` in ms; without it the command leaves at once. */
  const change = (part: Partial<AcState>, delay = 0) => {
    show({ ...latest.current, ...part });
    vibrateOnCommand();
    clearTimeout(waiting.current);
    waiting.current = undefined;
    if (isPicking) return;
    if (delay) waiting.current = setTimeout(send, delay);
    else send();
  };

  // What the air-conditioner reports, another screen has sent, or its hub has never heard.
  const follow = useEffectEvent((_known: unknown) => {
    if (!brand && !isPicking && !waiting.current) show(stateOf(device));
  });
  useEffect(() => follow(device.value), [device.value]);

  const sendWaiting = useEffectEvent(() => {
    if (!waiting.current) return;
    clearTimeout(waiting.current);
    send();
  });
  useEffect(() => () => sendWaiting(), []);

  return { state, latest, mayChange, change };
}
