import type { Biometrics } from './types';

/** The simulated phone's biometric method, and whether its owner is the one using the phone. */
export const holder: { kind: 'none' | 'denied' | 'fingerprint' | 'face'; isOwner: boolean } = {
  kind: 'fingerprint',
  isOwner: true,
};

export const biometrics = {
  kind: async () => holder.kind,
  ask: async () => holder.kind !== 'none' && holder.kind !== 'denied' && holder.isOwner,
} satisfies Biometrics;
