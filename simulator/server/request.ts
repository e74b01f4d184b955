import type { World } from '../world';

/** A request of the app, taken apart. */
export interface Asked {
  world: World;
  /** the fields of the form, or of the query */
  fields: Record<string, string>;
  files: File[];
  /** the token in the header of the chat's requests */
  bearer?: string;
  /** address of this simulator as the page sees it, with "/" behind it */
  origin: string;
}

/** Gives the `data` of the reply. */
export type Answer = (asked: Asked) => unknown;

/** By path. */
export type Requests = Record<string, Answer>;

/** What the app shows to the person, in his language; in English where it was never put into that. */
export interface Words {
  en: string;
  vi: string;
  lo?: string;
  ja?: string;
}

const isLanguage = (language: string | undefined, words: Words): language is keyof Words =>
  !!language && language in words;

/** Words in the language of an account, or in that which an app asks for. */
export const inLanguage = (words: Words, language: string | undefined): string =>
  (isLanguage(language, words) && words[language]) || words.en;

/** Words for the person who asks. */
export function wordsFor({ world, fields }: Asked, words: Words): string {
  const id = Number(fields.token_id?.split('.')[0]);
  return inLanguage(words, fields.lang ?? world.accounts.find((entry) => entry.id === id)?.lang);
}

/** A reply with a message to show. */
export class Done {
  constructor(
    readonly words: Words,
    readonly data: unknown = null,
  ) {}
}

/** A reply whose `status` is false. For some of the codes the app has texts of its own. */
export class Refusal extends Error {
  constructor(
    readonly words: Words,
    readonly code: number | string = 1,
  ) {
    super(words.en);
  }
}

/** A reply that is no record of the maker's API but this text, as it stands. */
export class Plain {
  constructor(
    readonly body: string | Buffer,
    readonly type: string,
  ) {}
}

const unsigned = new WeakSet<Answer>();
export const needsSignature = (answer: Answer) => !unsigned.has(answer);

/** A request that the app sends without a signature. */
export function open(answer: Answer): Answer {
  unsigned.add(answer);
  return answer;
}

export const SAVED: Words = { en: 'Saved.', vi: 'Đã lưu.' };
export const REMOVED: Words = { en: 'Removed.', vi: 'Đã xoá.' };
