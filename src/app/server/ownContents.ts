// Saving an edited entry must not overwrite what another phone has changed since the editor opened. Changes by this
// phone don't count: the user may save an entry again while the first change is still on its way, or its reply is lost.

/** Everything that this phone has written, by entry. */
const written = new Set<string>();
const keyOf = (entry: string, content: string) => `${entry} ${content}`;

/** Call this before sending: the content may arrive although the request fails. `entry`: such as "timer 12" */
export const rememberContent = (entry: string, content: string) =>
  void written.add(keyOf(entry, content));

/** True if the entry is the same as when it was opened, or if only this phone has changed it since. */
export const isUnchangedByOthers = (entry: string, opened: string | undefined, now: string) =>
  now === opened || written.has(keyOf(entry, now));
