import { useMemo, useState } from 'react';
import type { DeviceRecord } from '../../app/records';
import { type ConfigStatusEntry, complete, failStep, getConfigStatusInit, reach } from './steps';

type Retry = () => Promise<void> | void;

interface RunState {
  status: ConfigStatusEntry[];
  /** of the device, once the server has it: now it gets its names */
  records: DeviceRecord[];
  /** does again what has failed */
  retry?: Retry;
}

/** How a road tells what it has come to. */
export interface RunControl {
  /** Begins anew, with a search. */
  restart: () => void;
  /** A step has begun, and those before it are done. */
  reach: (step: number, text?: string) => void;
  /** The step that runs has failed. */
  fail: (text: string, retry?: Retry) => void;
  complete: (records?: DeviceRecord[]) => void;
}
export type Run = RunState & RunControl;

const begin = (): RunState => ({ status: getConfigStatusInit(), records: [] });

/** The set-up of one device, from the search to its names. */
export function useRun(): Run {
  const [state, setState] = useState(begin);
  const control = useMemo<RunControl>(
    () => ({
      restart: () => setState(begin),
      reach: (step, text) =>
        setState((run) => ({ ...run, status: reach(run.status, step, text), retry: undefined })),
      fail: (text, retry) =>
        setState((run) => ({ ...run, status: failStep(run.status, text), retry })),
      complete: (records = []) =>
        setState((run) => ({ status: complete(run.status), records, retry: undefined })),
    }),
    [],
  );
  return { ...state, ...control };
}
