import type { ComponentType } from 'react';

/**
 * Gives a component when it is first shown: `component: () => RoomScreen`. Its module is loaded only then.
 */
// biome-ignore lint/suspicious/noExplicitAny: each screen types its own props
export type Load<Props = any> = () => ComponentType<Props>;
