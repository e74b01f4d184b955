import { KEY_NAME_CONFIG_ERRORS } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { kindTexts } from '../kinds';
import { checkPermissionHouse } from '../rights';

/** Beginnings of root ids that this app may set up; none for all. */
export const ARR_TYPE_ALLOW_CONFIG: readonly string[] = [];
/** Those that it may not, while the other list is empty. */
export const ARR_TYPE_NOT_ALLOW_CONFIG: readonly string[] = [];

export const isAllowConfig = (
  rootId: string,
  allowed = ARR_TYPE_ALLOW_CONFIG,
  refused = ARR_TYPE_NOT_ALLOW_CONFIG,
): boolean =>
  allowed.length > 0
    ? allowed.some((part) => rootId.includes(part))
    : !refused.some((part) => rootId.includes(part));

/** Root ids, and the names of the access points that devices open for their set-up, begin with a kind. */
export const isStartWithAllowConfig = (text: string): boolean =>
  kindTexts().some((kind) => text.startsWith(`${kind}-`)) && isAllowConfig(text);

/** May the person set up devices in this house? Says so when he may not. */
export const checkHouseRoleToConfigDevice = () => checkPermissionHouse();

/** The code that the error screen shows for a device that the maker does not know. */
export const genErrorJsonCodeDeviceNotRegister = (rootId: string): string =>
  JSON.stringify({ code: 'DEVICE_NOT_REGISTERED', id: rootId });

interface SetUpError {
  code: string;
  id: Id;
  timestamp: string;
}
let waiting: SetUpError[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;
const BURST = 300; // ms

/** Opens the error screen once for a burst of errors. */
export function navigationToErrorScreen(code: unknown, id: Id) {
  waiting.push({ code: String(code), id, timestamp: new Date().toISOString() });
  clearTimeout(timer);
  timer = setTimeout(() => {
    const [first] = waiting;
    const error = {
      ...first,
      code: waiting.map((entry) => entry.code).join(', '),
      count: waiting.length,
    };
    waiting = [];
    RootNavigator.navigate(KEY_NAME_CONFIG_ERRORS, { error });
  }, BURST);
}
