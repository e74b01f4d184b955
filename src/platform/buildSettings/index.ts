/** Settings that this build was given in place of the defaults, as JSON. */
export const buildSettings: Record<string, unknown> = JSON.parse(
  process.env.EXPO_PUBLIC_SETTINGS || '{}',
);
