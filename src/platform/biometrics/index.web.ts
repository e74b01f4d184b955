import type { Biometrics } from './types';

/** The browser's own question stands for the finger on the phone. */
export const biometrics = {
  kind: async (): ReturnType<Biometrics['kind']> => 'fingerprint',
  ask: async ({ title }) => window.confirm(title),
} satisfies Biometrics;
