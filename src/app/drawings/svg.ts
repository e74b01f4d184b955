import type { ComponentType } from 'react';

export type SvgDrawing = ComponentType<{
  width?: number | string;
  height?: number | string;
  color?: string;
  /** Like the SVG attribute. By default, icons are fully visible, and backgrounds are cropped to fill their area. */
  preserveAspectRatio?: string;
  // biome-ignore lint/suspicious/noExplicitAny: the style type depends on the renderer
  style?: any;
}>;
