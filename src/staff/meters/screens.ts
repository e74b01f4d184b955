import type { Feature } from '../../feature';

export const meters = {} satisfies Feature['screens'];
