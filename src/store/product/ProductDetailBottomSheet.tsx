import { useEffect, useRef } from 'react';
import type { Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { Sheet, type SheetHandle } from '../../components/sheets/Sheet';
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
      style={{ height: '85%' }}
      onClose={onClose}
    >
      {id ? <ProductDetail key={String(id)} id={id} onLeave={onClose} /> : null}
    </Sheet>
  );
}
