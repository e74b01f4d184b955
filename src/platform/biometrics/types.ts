export interface Biometrics {
  /** what the phone can tell its owner by; `denied` when he does not let this app look at his face */
  kind(): Promise<'none' | 'denied' | 'fingerprint' | 'face'>;
  /** True only when the owner was recognised, or has unlocked the phone in its own way. */
  ask(question: { title: string; cancel: string }): Promise<boolean>;
}
