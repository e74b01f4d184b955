import { CameraFailure, type CameraSdk, type FailureReason } from './types';

/** A call of the SDK: the name of a step or operation, and its options. */
export interface CameraCall {
  does: string;
  with: object;
}
/** A step ends with `done`. An operation runs until it is stopped, and can send any number of `part` events. */
export type CameraSdkEvent =
  | { is: 'part'; value: unknown }
  | { is: 'done'; result?: unknown }
  | { is: 'failed'; reason: FailureReason; code?: number };

interface Listener {
  event(message: CameraSdkEvent): void;
  close(error?: string): void;
}
/** Starts a step or an operation; `close` stops it. */
export type StartCall = (call: CameraCall, on: Listener) => { close(): void };

type Steps<T> = { [S in keyof T]: { with: object; returns: unknown } };
export type Execute<T extends Steps<T>> = <S extends keyof T & string>(
  step: S,
  options: T[S]['with'],
) => Promise<T[S]['returns']>;

export const executeOver =
  <T extends Steps<T>>(startCall: StartCall): Execute<T> =>
  (does, options) =>
    new Promise((resolve, reject) => {
      const call = startCall(
        { does, with: options },
        {
          event(message) {
            call.close();
            if (message.is === 'done') resolve(message.result as never);
            else if (message.is === 'failed')
              reject(new CameraFailure(message.reason, message.code));
          },
          close: () => reject(new CameraFailure('offline')),
        },
      );
    });

/** Implements the SDK on top of a function that sends each call to where it is executed. */
export const cameraSdkOver = (startCall: StartCall): CameraSdk => ({
  isPresent: true,
  execute: executeOver(startCall),
  start(does, options, { onReport, fail }) {
    const call = startCall(
      { does, with: options },
      {
        event(message) {
          if (message.is === 'part') onReport?.(message.value as never);
          else if (message.is === 'failed') fail(message.reason);
        },
        close: () => fail('offline'),
      },
    );
    return () => call.close();
  },
});
