// The timers of the app, which end when it is closed. Those of the simulated house go on.

type Act = (...given: never[]) => void;

/** What the app's timers call */
let acts = new WeakSet<Act>();
/** Jest's simulated clock */
let clock: { timers?: Record<string, { func: Act }> } = {};

const OF_HOUSE = /\/simulator\/|\/explorer\/(?!phone\/slowFrames)/;

/** Whether the app has called this function. */
export function isCalledByApp(called: Act): boolean {
  const holder: { stack?: NodeJS.CallSite[] } = {};
  const { prepareStackTrace, stackTraceLimit } = Error;
  Object.assign(Error, {
    prepareStackTrace: (_: Error, sites: unknown) => sites,
    stackTraceLimit: 1,
  });
  Error.captureStackTrace(holder, called);
  const [caller] = holder.stack ?? [];
  Object.assign(Error, { prepareStackTrace, stackTraceLimit });
  return !OF_HOUSE.test(caller?.getFileName() ?? '');
}

/** Call this once the time is simulated. */
export function followTimers() {
  ({ clock } = globalThis.setTimeout as never as { clock: typeof clock });
  for (const name of ['setTimeout', 'setInterval', 'setImmediate', 'requestAnimationFrame']) {
    const begin = Reflect.get(globalThis, name);
    const follow = (act: Act, ...rest: unknown[]) => {
      if (isCalledByApp(follow)) acts.add(act);
      return begin(act, ...rest);
    };
    Reflect.set(globalThis, name, follow);
  }
}
export function endTimers() {
  const { timers = {} } = clock;
  for (const [id, { func }] of Object.entries(timers)) if (acts.has(func)) delete timers[id];
  acts = new WeakSet();
}
