export interface Size {
  width: number;
  height: number;
}

/** How much of a picture may be cut off to leave no bars. */
const MOST_CUT = 0.35;

/** Whether a picture shall fill its frame rather than be seen whole. */
export function fills(picture: Size, frame: Size): boolean {
  const shapes = [picture.width / picture.height, frame.width / frame.height];
  return Math.min(...shapes) / Math.max(...shapes) >= 1 - MOST_CUT;
}
