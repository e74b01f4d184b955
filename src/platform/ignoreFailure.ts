// For errors that the user doesn't need to know about. Bugs are still reported.

export const isBug = (error: unknown): boolean =>
  error instanceof TypeError || error instanceof ReferenceError || error instanceof RangeError;

let reportBug: (error: unknown) => void = () => {};

/** Sets where ignored bugs are reported. */
export function onIgnoredBug(report: (error: unknown) => void) {
  reportBug = report;
}

/** `.catch(ignoreFailure)` */
export function ignoreFailure(error: unknown): undefined {
  if (isBug(error)) reportBug(error);
}

/** Like `ignoreFailure`, with a result: `.catch(orElse(null))` */
export const orElse =
  <T>(result: T) =>
  (error: unknown): T => {
    ignoreFailure(error);
    return result;
  };
