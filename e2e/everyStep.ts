import { SERVER_DELAY } from '../simulator/slowNetwork';
import type { Fault } from '../simulator/steps';
import { waitUntil } from './steps';
import type { Scene, Stories, Story } from './story';

/** A change that reaches several systems. */
export interface Change extends Pick<Story, 'scenario' | 'allowed' | 'phone'> {
  /**
   * The steps to inject faults into, named as in `simulator/steps.ts`. Leave out steps that only read data. Also leave
   * out a command to a device if it is the first step: if it fails, nothing has changed yet.
   */
  steps: readonly string[];
  /** The faults to inject; all by default */
  faults?: readonly Fault[];
  /** Runs before any fault is injected. */
  prepare?: (scene: Scene) => Promise<void>;
  /** What the user does, including the last tap. */
  act: (scene: Scene) => Promise<void>;
  /** What the user does after the restart, if the app needs them for completing the change. */
  resume?: (scene: Scene) => Promise<void>;
  /** Whether all systems have the change, exactly once. */
  isComplete: (scene: Scene) => unknown;
}

const faults: [Fault, string][] = [
  ['fails', 'fails'],
  ['losesReply', 'loses its reply'],
  ['hangs', 'is the last one before the app closes'],
];
/** Servers that are down for maintenance or overloaded. They haven't refused the change. */
const serverErrors = [503, 429, 500] as const;

/** The faults of a step. Commands to devices and SDK calls, whose names contain a space, have no status. */
function faultsOf(step: string, index: number): [Fault, string][] {
  const status = serverErrors[index % serverErrors.length] ?? 503;
  return step.includes(' ') ? faults : [...faults, [status, `gets status ${status}`]];
}

/** ms; if the app takes no new step in this time, it has finished reacting */
const QUIET = 400 + SERVER_DELAY;

/** ms; before the app repeats a step, it waits up to 13 s for a slow server. */
const COMPLETION_TIMEOUT = 40_000 + 20 * SERVER_DELAY;

/** Waits until the app has reacted to a fault. */
async function waitUntilQuiet({ page, simulation }: Scene) {
  const { log } = simulation.world.steps;
  for (let count = -1; count !== log.length; ) {
    count = log.length;
    await page.waitForTimeout(QUIET);
  }
}

/**
 * For each step of a change: injects each fault, restarts the app, and checks that the change is completed exactly
 * once.
 */
export const everyStep = (title: string, change: Change): Stories =>
  Object.fromEntries(
    change.steps.flatMap((step, index) =>
      faultsOf(step, index)
        .filter(([fault]) => change.faults?.includes(fault) ?? true)
        .map(([fault, text]): [string, Story] => [
          `${title} is completed if ${step} ${text}`,
          {
            ...change,
            async run(scene) {
              const { steps } = scene.simulation.world;
              if (change.prepare) {
                await change.prepare(scene);
                await waitUntilQuiet(scene);
              }
              steps.log.length = 0;
              steps.injectFault(step, fault);
              await change.act(scene);
              await waitUntil(() => steps.has(step));
              if (fault !== 'hangs') await waitUntilQuiet(scene);
              await scene.page.goto('about:blank');
              steps.recover();
              await scene.page.goto('/');
              await change.resume?.(scene);
              await waitUntil(() => change.isComplete(scene), COMPLETION_TIMEOUT);
              await waitUntilQuiet(scene);
              if (!(await change.isComplete(scene))) throw new Error('The change was made twice');
            },
          },
        ]),
    ),
  );
