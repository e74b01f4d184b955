/** The value of a stored JSON text; undefined when there is none, or it is damaged. */
export function parse<T>(text: string | null | undefined): T | undefined {
  try {
    return JSON.parse(text ?? '') ?? undefined;
  } catch {
    return undefined;
  }
}
