import { memo } from 'react';
import { View } from 'react-native';
import { COLLECTION_BG_COLORS } from '../../app/constants/collections';
import { isTextEmpty } from '../../app/helpers/values';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import type { CollectionRecord } from '../../automation/records';
import { pressCollection } from '../../automation/run';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { textOn } from '../../components/textOn';
import { getIconCollection } from './getIconCollection';

/** The colour of a scene; one that has none takes that of its place in the list. */
export const colorOfCollection = ({ color }: CollectionRecord, index = 0): string =>
  isTextEmpty(color)
    ? (COLLECTION_BG_COLORS[index % COLLECTION_BG_COLORS.length] as string)
    : color;

interface CollectionSuggestItemProps {
  collection: CollectionRecord;
  /** its place in the list */
  index?: number;
}

/** A scene that runs when it is pressed. */
export const CollectionSuggestItem = memo(({ collection, index }: CollectionSuggestItemProps) => {
  const styles = useStyles();
  const color = colorOfCollection(collection, index);
  return (
    <Touch
      aria-label={collection.name}
      onPress={() => pressCollection(collection)}
      style={styles.card}
    >
      <View style={[styles.icon, { backgroundColor: color }]}>
        {getIconCollection(collection.icon, 22, textOn(color))}
      </View>
      <TextView text={collection.name} numberOfLines={3} style={styles.name} />
    </Touch>
  );
});

const useStyles = makeStyles((palette) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    width: '100%',
    height: 56,
    paddingHorizontal: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
  },
  name: { flex: 1, fontSize: fontSize.small, fontWeight: fontWeight.bold },
}));
