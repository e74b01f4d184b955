/** Hears what a person says. */
export interface Ear {
  /** All that was understood so far; it may still change. */
  onWords(text: string): void;
  /** from -2 to 10; below 0 nothing is heard. Browsers don't tell it. */
  onVolume?(level: number): void;
  /** Nobody listens any more, unless it was the app that stopped. */
  onEnd(problem?: SpeechProblem): void;
}

/** `unavailable`: nobody can listen here, so the person has to type. */
export type SpeechProblem = 'unavailable' | 'offline';

/** Languages are named as in "vi-VN". */
export interface Speech {
  /** Whether speech can be understood at all. */
  canListen(): boolean;
  /** Listens until the person falls silent. Gives what stops it before. */
  listen(language: string, ear: Ear): () => void;
  /** Says a text, after what is being said already. A phone without a voice stays silent. */
  say(text: string, language: string): void;
}
