import type { ComponentType } from 'react';

/** Returns a component, as in `component: () => RoomScreen`. Its module is loaded when the component is first shown. */
// biome-ignore lint/suspicious/noExplicitAny: each screen types its own props
export type Load<Props = any> = () => ComponentType<Props>;
