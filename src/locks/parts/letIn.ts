import { canChangeSettings, controlling } from '../../device/settingPermissions';

/** Whether the user may add ways to open a lock, or keep it unlocked; shows a message if not. */
export const { right: canLetIn } = controlling('later', canChangeSettings);
