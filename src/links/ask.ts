import { confirm } from '../app/alert';
import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import { translate } from '../app/texts/translate';
import { askDevice, type Question } from '../device/ask';
import type { Frame } from '../device/family';

/** Devices that say nothing of the result have done what they repeat. */
export const isRefused = ({ result }: Frame) => result !== undefined && !equalVal(result, 1);

/**
 * Tells a device, or its gateway, about a link. True when it has agreed; otherwise the person is told that it
 * refuses, or that it does not answer.
 */
export async function tellLink(question: Question): Promise<boolean> {
  const { name } = question.device;
  try {
    const answer = await askDevice(question);
    if (!isRefused(answer)) return true;
    flashMessageShowError(translate('links.refused', { name }));
  } catch {
    flashMessageShowError(translate('deviceSilent', { nameDevice: name }));
  }
  return false;
}

/** Asks before a link is deleted. */
export const mayDelete = (message: string) =>
  confirm({
    title: translate('confirmDelete'),
    message,
    ok: translate('delete'),
    cancel: translate('cancel'),
    destructive: true,
  });
