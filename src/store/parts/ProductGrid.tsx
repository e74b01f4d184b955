import type { ReactElement } from 'react';
import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { LoadingView } from '../../components/LoadingView';
import { LongList } from '../../components/LongList';
import { PullToRefresh } from '../../components/PullToRefresh';
import type { StoreProduct } from '../records';
import type { ListPhase } from '../usePagedList';
import { ItemProductNew } from './ItemProductNew';
import { NoEntries } from './NoEntries';

interface ProductGridProps {
  products: readonly StoreProduct[];
  phase?: ListPhase;
  /** what an empty grid says */
  emptyText?: string;
  header?: ReactElement;
  isSuggest?: boolean;
  isCheckVoucher?: boolean;
  onReload?: () => void;
  onEnd?: () => void;
}

/** Cards of products in two columns, however many there are. */
export function ProductGrid(props: ProductGridProps) {
  const { products, phase = 'idle', emptyText, header, isSuggest, isCheckVoucher } = props;
  const { onReload, onEnd } = props;
  const styles = useStyles();
  return (
    <LongList
      data={products}
      numColumns={2}
      keyExtractor={({ id }, index) => `${id}_${index}`}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={styles.page}
      refreshControl={
        onReload ? <PullToRefresh refreshing={false} onRefresh={onReload} /> : undefined
      }
      onEndReached={onEnd}
      ListHeaderComponent={header}
      ListEmptyComponent={<NoEntries phase={phase} text={emptyText} onReload={onReload} />}
      ListFooterComponent={phase === 'more' ? <LoadingView /> : null}
      renderItem={({ item, index }) => (
        <View style={styles.cell}>
          <ItemProductNew
            product={item}
            itemIndex={index}
            isSuggest={isSuggest}
            isCheckVoucher={isCheckVoucher}
          />
        </View>
      )}
    />
  );
}

const useStyles = makeStyles(() => ({
  page: { paddingHorizontal: space.m, paddingVertical: space.m },
  cell: { flex: 1, padding: space.xs },
}));
