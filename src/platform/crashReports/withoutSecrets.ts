const HIDDEN = '…';

/** Removes what can contain tokens, passwords or personal data from an error message. */
export const withoutSecrets = (text: string) =>
  text
    // URL queries
    .replace(/\?[^\s"')]+=[^\s"')]*/g, `?${HIDDEN}`)
    .replace(
      /((?:token|pass(?:word)?|secret|key|auth\w*)\w*["']?\s*[:=]\s*)("[^"]*"|'[^']*'|[^\s,;)}]+)/gi,
      `$1${HIDDEN}`,
    )
    .replace(/\bBearer \S+/g, `Bearer ${HIDDEN}`)
    // Email addresses, phone numbers and ids
    .replace(/[\w.+-]+@[\w-]+\.[\w.]+/g, HIDDEN)
    .replace(/\+?\d{9,}/g, HIDDEN)
    .replace(/\b[\da-f]{16,}\b/gi, HIDDEN);
