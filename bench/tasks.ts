import type { Browser, Page } from '@playwright/test';

/** How much slower a cheap phone is than the machine on which the limits were set. */
const SLOWDOWN = 4;
/** ms that `renderReference` takes on the machine on which the limits were set. */
const REFERENCE_TIME = 9;
const REFERENCE_RUNS = 9;

const CATEGORY = 'disabled-by-default-devtools.timeline';

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** Start in µs, on the monotonic clock of the machine. */
  ts: number;
  /** µs of CPU time */
  tdur?: number;
  args: { name?: string };
}

/** CPU times in ms of the tasks that `act` causes in pages, longest first. Unlike durations, they exclude waiting. */
async function taskTimes(browser: Browser, act: () => Promise<unknown>) {
  const now = () => Number(process.hrtime.bigint()) / 1000;
  await browser.startTracing(undefined, { categories: ['-*', CATEGORY] });
  const start = now();
  await act();
  const end = now();
  const events: TraceEvent[] = JSON.parse(String(await browser.stopTracing())).traceEvents;
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid} ${tid}`;
  const pages = new Set(
    events
      .filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain')
      .map(threadOf),
  );
  return events
    .filter((event) => event.name === 'RunTask' && pages.has(threadOf(event)))
    .filter(({ ts }) => ts > start && ts < end)
    .map(({ tdur = 0 }) => tdur / 1000)
    .sort((a, b) => b - a);
}

/** Renders 500 rows without the app, to measure the current speed of the machine. */
function renderReference() {
  const root = document.createElement('div');
  root.style.cssText = 'position: absolute; width: 300px; visibility: hidden';
  for (let row = 0; row < 500; row++) {
    const line = root.appendChild(document.createElement('div'));
    line.style.cssText = 'display: flex; padding: 4px';
    for (const text of ['Lamp', String(row)])
      line.appendChild(document.createElement('span')).textContent = text;
  }
  document.body.appendChild(root);
  root.getBoundingClientRect();
  root.remove();
}

/**
 * ms that the longest task caused by `act` would take on a slow phone. Estimated by comparison with a fixed amount of
 * rendering, because the speed of this machine varies with its load.
 */
export async function longestTask(page: Page, act: () => Promise<unknown>) {
  const browser = page.context().browser() as Browser;
  const references = await taskTimes(browser, async () => {
    for (let run = 0; run < REFERENCE_RUNS; run++) await page.evaluate(renderReference);
  });
  const reference = references[(REFERENCE_RUNS - 1) / 2] ?? Number.NaN;
  const [longest = 0] = await taskTimes(browser, act);
  return (longest / reference) * REFERENCE_TIME * SLOWDOWN;
}
