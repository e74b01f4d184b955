// The current start of the app. Import this before the app: what is imported from `app.ts` then always belongs to the
// modules of the current start.

type App = typeof import('../app');

let app: App | undefined;
const current = new Proxy({} as App, {
  get(_, name) {
    app ??= jest.requireActual<App>('../app');
    return app[name as keyof App];
  },
});
jest.doMock('../app', () => current);

/** Increases when the app is closed. */
let starts = 0;
/** Returns a function that returns whether the app is still open. */
export function thisStart() {
  const start = starts;
  return () => start === starts;
}

/** What the phone or the network returns to a closed app never arrives. */
export function forThisStart<T>(work: Promise<T>): Promise<T> {
  const isOpen = thisStart();
  return new Promise((resolve, reject) => {
    work.then(
      (value) => isOpen() && resolve(value),
      (error) => isOpen() && reject(error),
    );
  });
}
export const endStart = () => void starts++;

/** Loads the app's modules again. The simulated server stays. */
export function loadModules() {
  const { server } = current;
  jest.resetModules();
  app = undefined;
  for (const name of ['world', 'complaints'] as const)
    Object.defineProperty(current.server, name, {
      get: () => server[name],
      set: (value) => Object.assign(server, { [name]: value }),
    });
}
