export interface Biometrics {
  /** what the phone can tell its owner by */
  kind(): Promise<'none' | 'fingerprint' | 'face'>;
  /** True only when the owner was recognised. */
  ask(question: { title: string; cancel: string }): Promise<boolean>;
}
