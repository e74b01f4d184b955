import { confirm } from '../app/alert';
import { equalVal } from '../app/helpers/values';
import { translate } from '../app/texts/translate';
import type { Question } from '../device/ask';
import type { Frame } from '../device/family';
import { tellSetting } from '../device/settings';

/** Devices that say nothing of the result have done what they repeat. */
export const isRefused = ({ result }: Frame) => result !== undefined && !equalVal(result, 1);

/** Tells a device, or its gateway, about a link. True when it has agreed; otherwise the person hears why not. */
export function tellLink({ device, command, ...question }: Question): Promise<boolean> {
  const { name } = device;
  return tellSetting(device, command, {
    ...question,
    // Whoever comes here has been asked for his right to link.
    right: () => true,
    refusal: (answer) => (isRefused(answer) ? translate('links.refused', { name }) : undefined),
  });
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
