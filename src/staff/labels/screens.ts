import type { Feature } from '../../feature';

export const labels = {} satisfies Feature['screens'];
