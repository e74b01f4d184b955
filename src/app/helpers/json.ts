import { ignoreFailure } from '../../platform/ignoreFailure';

/** The value of a JSON text; undefined if there is none or it is invalid. */
export function parseJson<T = unknown>(text: unknown): T | undefined {
  try {
    return JSON.parse(String(text ?? ''));
  } catch (error) {
    return ignoreFailure(error);
  }
}

/** Reads data of devices or other systems. Undefined if it has an unexpected form, which throws a `TypeError`. */
export function readForeign<T>(read: () => T): T | undefined {
  try {
    return read();
  } catch (_) {
    return undefined;
  }
}
