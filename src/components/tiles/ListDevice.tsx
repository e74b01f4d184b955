import { useEffect, useState } from 'react';
import type { DeviceRecord } from '../../app/records';
import { space } from '../../app/theme/tokens';
import { GridView } from '../lists/GridView';
import { ItemDevice } from './ItemDevice';
import { columns } from './TileRow';

/** Tiles that stand at once, and those that come with each frame after: a slow phone draws no more of them in one. */
const SCREENFUL = 8;
const MORE = 12;

interface ListDeviceProps {
  data: readonly DeviceRecord[];
}

/** A grid of device tiles on a page that scrolls as a whole. */
export function ListDevice({ data }: ListDeviceProps) {
  const [drawn, setDrawn] = useState(SCREENFUL);
  const isWhole = drawn >= data.length;
  useEffect(() => {
    if (isWhole) return;
    const frame = requestAnimationFrame(() => setDrawn(drawn + MORE));
    return () => cancelAnimationFrame(frame);
  }, [isWhole, drawn]);
  return (
    <GridView
      data={isWhole ? data : data.slice(0, drawn)}
      numColumns={columns()}
      scrollEnabled={false}
      itemContainStyle={{ padding: space.xs }}
      renderItemView={({ item }) => <ItemDevice key={item.id} device={item} />}
    />
  );
}
