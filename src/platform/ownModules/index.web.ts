import * as recorded from './recorded';
import type { OwnModules } from './types';

Object.assign(globalThis, { ownModules: recorded.written });

export const ownModules = {
  ...recorded.ownModules,
  /** Browsers have no home screen, so a dialog describes what the phone would do. */
  async pinShortcut(id, kind, name, category?) {
    await recorded.ownModules.pinShortcut(id, kind, name, category);
    window.alert(`Here the phone puts “${name}” on its home screen.`);
  },
} satisfies OwnModules;
