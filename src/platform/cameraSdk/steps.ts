import { CameraFailure, type CameraSdk, type FailureReason } from './types';

/** One step or act and what becomes of it. An act reports parts; a step is done. */
export interface CameraCall {
  does: string;
  with: object;
}
export type CameraNews =
  | { is: 'part'; value: unknown }
  | { is: 'done'; result?: unknown }
  | { is: 'failed'; reason: FailureReason; code?: number };

interface Listener {
  event(news: CameraNews): void;
  close(error?: string): void;
}
/** Begins a step or an act; `close` ends it. */
export type BeginCall = (call: CameraCall, on: Listener) => { close(): void };

type Steps<T> = { [S in keyof T]: { with: object; gives: unknown } };
export type Ask<T extends Steps<T>> = <S extends keyof T & string>(
  step: S,
  given: T[S]['with'],
) => Promise<T[S]['gives']>;

export const askOver =
  <T extends Steps<T>>(begin: BeginCall): Ask<T> =>
  (does, given) =>
    new Promise((done, failed) => {
      const call = begin(
        { does, with: given },
        {
          event(news) {
            call.close();
            if (news.is === 'done') done(news.result as never);
            else if (news.is === 'failed') failed(new CameraFailure(news.reason, news.code));
          },
          close: () => failed(new CameraFailure('offline')),
        },
      );
    });

/** The SDK over a road that takes what it does as records. */
export const cameraSdkOver = (begin: BeginCall): CameraSdk => ({
  isPresent: true,
  ask: askOver(begin),
  begin(does, given, { news: onNews, fail }) {
    const call = begin(
      { does, with: given },
      {
        event(news) {
          if (news.is === 'part') onNews?.(news.value as never);
          else if (news.is === 'failed') fail(news.reason);
        },
        close: () => fail('offline'),
      },
    );
    return () => call.close();
  },
});
