import type { Feature } from '../../feature';

export const switchTools = {} satisfies Feature['screens'];
