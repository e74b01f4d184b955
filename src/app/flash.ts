/** The three banners in which the app reports results. The host that draws them listens here. */
export type FlashKind = 'success' | 'warning' | 'danger' | 'toast';
export interface Flash {
  kind: FlashKind;
  message: string;
  description?: string;
  /** ms */
  duration?: number;
  onPress?: () => void;
}

type Host = (flash: Flash) => void;
const hosts = new Set<Host>();
const waiting: Flash[] = [];

export function showFlash(flash: Flash) {
  if (!flash.message) return;
  if (hosts.size === 0) waiting.push(flash);
  for (const host of hosts) host(flash);
}

/** Mounts a host; messages that came before there was one are shown now. */
export function addFlashHost(host: Host) {
  hosts.add(host);
  for (const flash of waiting.splice(0)) host(flash);
  return () => void hosts.delete(host);
}

/** The text of whatever was thrown or rejected. */
export const messageOf = (error: unknown): string =>
  typeof error === 'string' ? error : ((error as { message?: string } | null)?.message ?? '');

type Options = Omit<Flash, 'kind' | 'message'>;
export const flashMessageShowSuccess = (message: string, options?: Options) =>
  showFlash({ kind: 'success', message, ...options });
export const flashMessageShowWarning = (message: string, options?: Options) =>
  showFlash({ kind: 'warning', message, ...options });
export const flashMessageShowError = (error: unknown, options?: Options) =>
  showFlash({ kind: 'danger', message: messageOf(error), ...options });
/** A short notice at the bottom of the screen. */
export const showToast = (message: string) => showFlash({ kind: 'toast', message });
