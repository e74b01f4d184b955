import type { Biometrics } from './types';

/** Who holds the phone, as a test sets it. */
export const holder: { kind: 'none' | 'denied' | 'fingerprint' | 'face'; isOwner: boolean } = {
  kind: 'fingerprint',
  isOwner: true,
};

export const biometrics = {
  kind: async () => holder.kind,
  ask: async () => holder.kind !== 'none' && holder.kind !== 'denied' && holder.isOwner,
} satisfies Biometrics;
