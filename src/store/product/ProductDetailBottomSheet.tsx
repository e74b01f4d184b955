import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { Sheet, type SheetHandle } from '../../components/sheets/Sheet';
import { SheetTitle } from '../../components/sheets/SheetParts';
import { CartIconView } from '../parts/CartIconView';
import { ProductDetail } from './ProductDetail';

interface ProductDetailBottomSheetProps {
  visible: boolean;
  /** of the product */
  id: Id | null | undefined;
  /** The person has closed it, or opens another screen. */
  onClose: () => void;
}

/** A product above what the person is looking at. */
export function ProductDetailBottomSheet({ visible, id, onClose }: ProductDetailBottomSheetProps) {
  const sheet = useRef<SheetHandle>(null);
  useEffect(() => {
    if (visible) sheet.current?.open();
    else sheet.current?.close();
  }, [visible]);
  return (
    <Sheet
      ref={sheet}
      label={translate('store.product')}
      style={styles.sheet}
      header={
        <View style={styles.header}>
          <SheetTitle text={translate('store.product')} />
          <View style={styles.cart}>
            <CartIconView onLeave={onClose} />
          </View>
        </View>
      }
      onClose={onClose}
    >
      {id ? <ProductDetail key={String(id)} id={id} onLeave={onClose} /> : null}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  sheet: { height: '85%' },
  header: { width: '100%', alignItems: 'center', paddingBottom: space.xs },
  cart: { position: 'absolute', right: space.s, top: 0 },
});
