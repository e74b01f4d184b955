import { ownModules, written } from './recorded';

Object.assign(globalThis, { ownModules: written });

export { ownModules };
