/** Any action of the store. Its members are given by the slice that knows its type. */
export interface Action {
  type: string;
  // biome-ignore lint/suspicious/noExplicitAny: each slice types the members of its own actions
  [member: string]: any;
}

// biome-ignore lint/suspicious/noExplicitAny: see Action
type Cases<S> = Record<string, (state: S, action: any) => S>;

export interface SliceReducer<S> {
  (state: S | undefined, action: Action): S;
  initial: S;
  /** The action types that this slice knows; any other leaves its state object as it is. */
  types: readonly string[];
}

/** The user has signed out. */
export const RESET_USER = 'RESET_USER';

/**
 * A slice of the store: a table from action type to a pure function. When the user signs out it forgets its
 * state; one that belongs to the phone has the case `[RESET_USER]: keep`.
 */
export function slice<S>(initial: S, own: Cases<S>): SliceReducer<S> {
  const cases: Cases<S> = { [RESET_USER]: () => initial, ...own };
  const reducer = (state: S | undefined, action: Action): S => {
    const current = state === undefined ? initial : state;
    const change = Object.hasOwn(cases, action.type) ? cases[action.type] : undefined;
    return change ? change(current, action) : current;
  };
  return Object.assign(reducer, { initial, types: Object.keys(cases) });
}

export const keep = <S>(state: S): S => state;

/** The case of an action that only replaces one field, by the action's `data` or another member. */
export const put =
  <S, K extends keyof S>(field: K, member = 'data') =>
  (state: S, action: Action): S => ({ ...state, [field]: action[member] });

/** One slice of several areas, whose fields lie side by side. Each of them changes its own. */
export function joined<S extends object>(
  // biome-ignore lint/suspicious/noExplicitAny: each area types its own state
  ...areas: readonly SliceReducer<any>[]
): SliceReducer<S> {
  const initial: S = Object.assign({}, ...areas.map((area) => area.initial));
  const cases = areas.flatMap((area) =>
    area.types
      .filter((type) => type !== RESET_USER)
      .map((type) => [type, (state: S, action: Action): S => area(state, action)]),
  );
  return slice(initial, Object.fromEntries(cases));
}

/** A creator of an action that carries one value. */
export const telling =
  <T>() =>
  <const Type extends string>(type: Type) =>
  (data: T) => ({ type, data });
