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

/** What the app shows to the person, in his language. */
export interface Words {
  en: string;
  vi: string;
}

/** The language of the person who asks. */
export function languageOf({ world, fields }: Asked): keyof Words {
  const id = Number(fields.token_id?.split('.')[0]);
  const language = fields.lang ?? world.accounts.find((entry) => entry.id === id)?.lang;
  return language === 'vi' ? 'vi' : 'en';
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
