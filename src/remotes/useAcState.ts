import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { POWER_ON } from '../app/constants/remotes';
import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { checkOnline } from '../device/DeviceStatus';
import type { Frame } from '../device/family';
import { getDeviceById } from '../device/lookup';
import { mayControl } from '../device/rights';
import {
  type AcResult,
  acCommand,
  setAcState,
  spanOf,
  startingState,
  stateOf,
} from './airConditioner';
import { into, type Span, textOfSpan, whyNotNow } from './allowed';
import { loadHours } from './limits';
import type { AcAbilities, AcBrandEntry, AcState } from './records';
import { tellHub } from './tellHub';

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
    if (brand) return { ...startingState(abilities), power: POWER_ON };
    const known = stateOf(device);
    return isPicking
      ? { ...known, power: POWER_ON, temp: into(spanOf(device, true), known.temp) }
      : known;
  });
  // Timers read the newest state, not that of the moment in which they were set.
  const latest = useRef(state);
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** commands whose hub has not answered yet */
  const unheard = useRef(0);
  /** what an air-conditioner was told last while its brand was tried out */
  const tried = useRef<AcState>(undefined);

  const show = (next: AcState) => {
    latest.current = next;
    setState(next);
  };

  /** Shows what is known, unless somebody is just choosing, or what he chose is on its way. */
  const follow = () => {
    if (!brand && !isPicking && !waiting.current && !unheard.current)
      show(stateOf(getDeviceById(device.id) ?? device));
  };

  const send = () => {
    waiting.current = undefined;
    let result: AcResult;
    if (brand) {
      const { current } = latest;
      const command = acCommand(device, brand.brand, current);
      const onOver = (answer?: Frame) => {
        if (answer) tried.current = current;
        else if (tried.current && !waiting.current) show(tried.current);
      };
      result = command && tellHub(device, command, onOver) ? 'sent' : 'notSent';
    } else {
      result = setAcState(device.id, latest.current, () => {
        unheard.current--;
        follow();
      });
      if (result === 'sent') unheard.current++;
    }
    if (result === 'sent') return;
    if (result === 'told') {
      // The reason stands there already.
    } else if (result === 'notLearned') flashMessageShowWarning(translate('ac.notLearned'));
    else flashMessageShowError(translate('warningNotInternet'));
    follow();
  };

  /** Nothing limits an air-conditioner whose brand is tried out. */
  const span = (): Span =>
    brand ? { min: abilities.tempMin, max: abilities.tempMax } : spanOf(device, isPicking);

  /** False when he may not, or nobody would hear it; he has been told then. It may always be switched off. */
  const mayChange = (isOff = false): boolean => {
    if (isPicking) return true;
    if (!brand && !mayControl(device)) return false;
    const reason = checkOnline(device)
      ? brand || isOff
        ? undefined
        : whyNotNow(device)
      : translate('deviceOffLine');
    if (reason) flashMessageShowWarning(reason);
    return !reason;
  };

  /** `delay` in ms; without it the command leaves at once. */
  const change = (part: Partial<AcState>, delay = 0) => {
    const next = { ...latest.current, ...part };
    show({ ...next, temp: into(span(), next.temp) });
    vibrateOnCommand();
    clearTimeout(waiting.current);
    waiting.current = undefined;
    if (isPicking) return;
    if (delay) waiting.current = setTimeout(send, delay);
    else send();
  };

  /** One degree more or less. False, with the reason, where a limit ends that somebody has set. */
  const step = (by: number, delay: number): boolean => {
    const { temp } = latest.current;
    const next = into({ min: abilities.tempMin, max: abilities.tempMax }, temp + by);
    const allowed = span();
    if (next !== temp && into(allowed, next) === temp) {
      flashMessageShowWarning(textOfSpan(allowed));
      return false;
    }
    change({ temp: next }, delay);
    return true;
  };

  // What the air-conditioner reports, another screen has sent, or its hub has never heard.
  const followReport = useEffectEvent((_known: unknown) => follow());
  useEffect(() => followReport(device.value), [device.value]);

  // Somebody may have changed them with another phone. Without an answer those known before go on to hold.
  const { id } = device;
  useEffect(() => {
    if (!brand) loadHours(id).catch(() => {});
  }, [id, brand]);

  const sendWaiting = useEffectEvent(() => {
    if (!waiting.current) return;
    clearTimeout(waiting.current);
    send();
  });
  useEffect(() => () => sendWaiting(), []);

  return { state, tried, mayChange, change, step };
}
