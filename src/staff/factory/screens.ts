import type { Feature } from '../../feature';

export const factory = {} satisfies Feature['screens'];
