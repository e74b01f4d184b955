import { CameraFailure, type CameraSdk, type FailureReason } from './types';

/** One step or act and what becomes of it. An act reports parts; a step is done. */
export interface CameraCall {
  does: string;
  with: object;
}
export type CameraNews =
  | { is: 'part'; value: unknown }
  | { is: 'done'; result?: unknown }
  | { is: 'failed'; reason: FailureReason };

interface Listener {
  event(news: CameraNews): void;
  close(error?: string): void;
}
/** Begins a step or an act; `close` ends it. */
export type BeginCall = (call: CameraCall, on: Listener) => { close(): void };

/** The SDK over a road that takes what it does as records. */
export const cameraSdkOver = (begin: BeginCall): CameraSdk => ({
  isPresent: true,
  ask: (does, given) =>
    new Promise((done, failed) => {
      const call = begin(
        { does, with: given },
        {
          event(news) {
            call.close();
            if (news.is === 'done') done(news.result as never);
            else if (news.is === 'failed') failed(new CameraFailure(news.reason));
          },
          close: () => failed(new CameraFailure('offline')),
        },
      );
    }),
  begin(does, given, { news: onNews, fail } = {}) {
    const call = begin(
      { does, with: given },
      {
        event(news) {
          if (news.is === 'part') onNews?.(news.value as never);
          else if (news.is === 'failed') fail?.(news.reason);
        },
        close: () => fail?.('offline'),
      },
    );
    return () => call.close();
  },
});
