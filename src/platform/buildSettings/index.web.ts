/** Settings that the serving host wrote into the page in place of the defaults. */
export const buildSettings: Record<string, unknown> =
  (globalThis as { appSettings?: Record<string, unknown> }).appSettings ?? {};
