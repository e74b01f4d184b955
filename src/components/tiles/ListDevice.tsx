import type { DeviceRecord } from '../../app/records';
import { space } from '../../app/theme/tokens';
import { GridView } from '../lists/GridView';
import { useGrowing } from '../useParts';
import { ItemDevice } from './ItemDevice';
import { columns } from './TileCell';

/** Tiles that stand at once. The others follow, row by row on a slow phone. */
const SCREENFUL = 8;

interface ListDeviceProps {
  data: readonly DeviceRecord[];
}

/** A grid of device tiles on a page that scrolls as a whole. */
export function ListDevice({ data }: ListDeviceProps) {
  return (
    <GridView
      data={useGrowing(data, { first: SCREENFUL, step: columns() })}
      numColumns={columns()}
      scrollEnabled={false}
      itemContainStyle={{ padding: space.xs }}
      renderItemView={({ item }) => <ItemDevice key={item.id} device={item} />}
    />
  );
}
