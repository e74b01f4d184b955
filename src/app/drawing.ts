import type { ComponentType } from 'react';

/** An SVG drawing as a component. */
export type SvgDrawing = ComponentType<{
  width?: number | string;
  height?: number | string;
  color?: string;
  /** as in SVG; without it a drawing fits into its box, or covers it when it is a background */
  preserveAspectRatio?: string;
  // biome-ignore lint/suspicious/noExplicitAny: drawings take the style of their renderer
  style?: any;
}>;
