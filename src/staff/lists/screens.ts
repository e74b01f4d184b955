import type { Feature } from '../../feature';

export const lists = {} satisfies Feature['screens'];
