import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import type { CollectionRecord } from '../../automation/records';
import { ChoiceMark } from '../../components/ChoiceRow';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { textOn } from '../../components/textOn';
import { colorOfCollection } from './CollectionSuggestItem';
import { getIconCollection } from './getIconCollection';

/** points */
export const COLLECTION_TILE_HEIGHT = 72;

interface CollectionTileProps {
  collection: CollectionRecord;
  index: number;
  isChosen?: boolean;
  /** without it the tile is there to be dragged */
  onPress?: () => void;
}

/** A scene among those that can be favourites, or among those that are put in order. */
export function CollectionTile({ collection, index, isChosen, onPress }: CollectionTileProps) {
  const styles = useStyles();
  const color = colorOfCollection(collection, index);
  return (
    <Touch
      role="checkbox"
      aria-checked={!!isChosen}
      aria-label={collection.name}
      disabled={!onPress}
      onPress={onPress}
      style={styles.card}
    >
      <View style={[styles.icon, { backgroundColor: color }]}>
        {getIconCollection(collection.icon, 24, textOn(color))}
      </View>
      <TextView text={collection.name} numberOfLines={3} style={styles.name} />
      {onPress ? <ChoiceMark isChosen={!!isChosen} /> : null}
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    width: '100%',
    height: COLLECTION_TILE_HEIGHT,
    paddingHorizontal: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
  icon: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
  },
  name: { flex: 1, fontSize: fontSize.small, fontWeight: fontWeight.bold },
}));
