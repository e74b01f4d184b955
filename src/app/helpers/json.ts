import { ignoreFailure } from '../../platform/ignoreFailure';

/** The value of a JSON text; undefined if there is none or it is invalid. */
export function parseJson<T = unknown>(text: unknown): T | undefined {
  try {
    return JSON.parse(String(text ?? ''));
  } catch (error) {
    return ignoreFailure(error);
  }
}
