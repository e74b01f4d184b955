import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { COLUMNS, cellsBetween, type Point, ROWS } from './cells';
import { askPlayed as ask } from './road';
import { CameraFailure } from './types';
import type { AlarmRegionComponent } from './views';

/** of the view with the live picture below, whose shape is the cameras' own */
const HEIGHT = 250;
const SHAPE = 16 / 9;

const reasonOf = (error: unknown) => (error instanceof CameraFailure ? error.reason : 'offline');

/** A tap changes one cell, a finger that moves makes all cells on its way like the first. */
export const AlarmRegion: AlarmRegionComponent = ({
  ref,
  camera,
  onChange,
  onSave,
  onFail,
  labelOf,
}) => {
  const { width } = useWindowDimensions();
  const side = { width: width / COLUMNS, height: Math.min(HEIGHT, width / SHAPE) / ROWS };
  const [kept, setKept] = useState<boolean[]>();
  const [region, setRegion] = useState<boolean[]>();
  const stroke = useRef<{ last: Point; isWatched: boolean }>(undefined);
  const { uuid, password } = camera;

  const read = useEffectEvent((isCurrent: () => boolean) => {
    ask('getAlarmRegion', { uuid, password }).then(
      (told) => {
        if (!isCurrent()) return;
        setKept(told);
        setRegion(told);
      },
      (error) => isCurrent() && onFail(reasonOf(error)),
    );
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: read anew of another camera
  useEffect(() => {
    let isOpen = true;
    read(() => isOpen);
    return () => {
      isOpen = false;
    };
  }, [uuid, password]);
  const tellChange = useEffectEvent(onChange);
  const isChanged = String(region) !== String(kept);
  useEffect(() => tellChange(isChanged), [isChanged]);

  useImperativeHandle(ref, () => ({
    save() {
      if (!region) return;
      ask('setAlarmRegion', { camera, region }).then(
        () => {
          setKept(region);
          onSave(true);
        },
        () => onSave(false),
      );
    },
    restore: () => setRegion(kept),
  }));

  if (!region) return <View style={styles.cells} />;
  const put = (cells: ReadonlySet<number>, isWatched: boolean) =>
    setRegion((known) => known?.map((was, cell) => (cells.has(cell) ? isWatched : was)));
  const pointOf = ({ x, y }: Point) => ({ x: x / side.width, y: y / side.height });
  const pan = Gesture.Pan()
    .runOnJS(true)
    .onStart((event) => {
      const last = pointOf(event);
      const cells = cellsBetween(last, last);
      const [first = 0] = cells;
      stroke.current = { last, isWatched: !region[first] };
      put(cells, !region[first]);
    })
    .onUpdate((event) => {
      if (!stroke.current) return;
      const { last, isWatched } = stroke.current;
      const next = pointOf(event);
      put(cellsBetween(last, next), isWatched);
      stroke.current.last = next;
    });
  return (
    <GestureDetector gesture={pan}>
      <View style={styles.cells}>
        {region.map((isWatched, cell) => (
          <Pressable
            // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
            key={cell}
            role="checkbox"
            aria-checked={isWatched}
            aria-label={labelOf(Math.floor(cell / COLUMNS) + 1, (cell % COLUMNS) + 1)}
            onPress={() => put(new Set([cell]), !isWatched)}
            style={[styles.cell, side, isWatched && styles.watched]}
          />
        ))}
      </View>
    </GestureDetector>
  );
};

const styles = StyleSheet.create({
  cells: { height: HEIGHT, flexDirection: 'row', flexWrap: 'wrap' },
  cell: { borderWidth: 0.5, borderColor: 'rgba(255, 255, 255, 0.6)' },
  watched: { backgroundColor: 'rgba(18, 116, 63, 0.45)' },
});
