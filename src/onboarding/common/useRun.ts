import { useEffect, useMemo, useRef, useState } from 'react';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import {
  CONFIGURE,
  type ConfigStatusEntry,
  complete,
  failStep,
  getConfigStatusInit,
  reach,
  SEARCH,
} from './steps';

type Retry = () => Promise<void> | void;

interface RunState {
  status: ConfigStatusEntry[];
  /** of the device, once the server has it: now it gets its names */
  records: DeviceRecord[];
  /** does again what has failed */
  retry?: Retry;
  /** All that is missing is the server: the device is saved by itself as soon as that answers. */
  isSavedLater?: boolean;
}

/** How a road tells what it has come to. */
export interface RunControl {
  /** Begins anew, with a search. */
  restart: () => void;
  /** A step has begun, and those before it are done. */
  reach: (step: number, text?: string) => void;
  /** The step that runs has failed. */
  fail: (text: string, retry?: Retry, isSavedLater?: boolean) => void;
  complete: (records?: DeviceRecord[]) => void;
  /** There is no page any more to tell it on. */
  hasLeft?: () => boolean;
}
type Run = RunState & RunControl;

/** Tells of a device that has taken its settings: it waits for no page, and is saved also without one. */
export const banners: RunControl = {
  restart: () => {},
  reach: () => {},
  fail: (text, _retry, isSavedLater) => {
    if (!isSavedLater) flashMessageShowError(text);
  },
  complete: () => flashMessageShowSuccess(translate('configComplete')),
  hasLeft: () => true,
};

const begin = (): RunState => ({ status: getConfigStatusInit(), records: [] });

/** The set-up of one device, from the search to its names. What comes after the person has left is told by banners. */
export function useRun(): Run {
  const [state, setState] = useState(begin);
  const isHere = useRef(true);
  const reached = useRef(SEARCH);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);
  const control = useMemo<RunControl>(() => {
    /** A search that nobody waits for any more is not worth a word. */
    const isTold = () => !isHere.current && reached.current >= CONFIGURE;
    return {
      restart: () => {
        reached.current = SEARCH;
        setState(begin);
      },
      reach: (step, text) => {
        reached.current = step;
        setState(({ status, records }) => ({ status: reach(status, step, text), records }));
      },
      fail: (text, retry, isSavedLater) => {
        if (isTold()) return banners.fail(text, retry, isSavedLater);
        setState((run) => ({ ...run, status: failStep(run.status, text), retry, isSavedLater }));
      },
      complete: (records = []) => {
        if (isTold()) return banners.complete(records);
        setState(({ status }) => ({ status: complete(status), records }));
      },
      hasLeft: () => !isHere.current,
    };
  }, []);
  return { ...state, ...control };
}
