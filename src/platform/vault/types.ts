/**
 * Seals texts under a key that never leaves the phone's credential storage. The sealed text may lie
 * anywhere; credential storage itself takes only small values.
 */
export interface Vault {
  seal(text: string): Promise<string>;
  /** Fails when the text was not sealed here or was changed since. */
  open(sealed: string): Promise<string>;
}
