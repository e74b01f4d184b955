import type { World } from '../world';

/** A request of the app, taken apart. */
export interface Asked {
  world: World;
  /** the fields of the form, or of the query */
  fields: Record<string, string>;
  files: File[];
  /** a body that was JSON */
  json?: unknown;
  /** address of this simulator as the page sees it, with "/" behind it */
  origin: string;
}

/** Gives the `data` of the reply. */
export type Answer = (asked: Asked) => unknown;

/** By path behind "v3/", as `Home/getList`. */
export type Requests = Record<string, Answer>;

/** A reply that begins with `status` false. The codes are the ones that the app knows. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 0,
  ) {
    super(message);
  }
}

/** A reply whose `message` the app shows. */
export class Done {
  constructor(
    readonly message: string,
    readonly data: unknown = null,
  ) {}
}
