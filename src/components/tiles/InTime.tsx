import { type ReactNode, useEffect, useReducer, useRef } from 'react';
import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { radius } from '../../app/theme/tokens';

/** ms of a frame for which tiles are drawn; the others follow with the next one */
const ENOUGH = 8;

/** when the first tile of this frame was begun */
let begun: number | undefined;

function hasTime(): boolean {
  if (begun === undefined) {
    begun = performance.now();
    requestAnimationFrame(() => {
      begun = undefined;
    });
  }
  return performance.now() - begun < ENOUGH;
}

interface InTimeProps {
  /** points */
  height: number;
  children: ReactNode;
}

/**
 * A tile of a long list. When the list jumps, more of them come into sight than a slow phone can draw in one frame: the
 * app hears taps in between, and the places of those that are still to come are there already.
 */
export function InTime({ height, children }: InTimeProps) {
  const styles = useStyles();
  const isDrawn = useRef(false);
  const [, tryAgain] = useReducer((times: number) => times + 1, 0);
  isDrawn.current ||= hasTime();
  useEffect(() => {
    if (isDrawn.current) return;
    const frame = requestAnimationFrame(tryAgain);
    return () => cancelAnimationFrame(frame);
  });
  return isDrawn.current ? children : <View style={[styles.place, { height }]} />;
}

const useStyles = makeStyles((palette) => ({
  place: { borderRadius: radius.xl, backgroundColor: palette.item },
}));
