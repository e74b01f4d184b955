import { useCallback, useEffect, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import type { Id } from '../../app/records';
import type { ReviewSummary, StoreProduct } from '../records';
import { getFeedbackProduct, getProduct, handleGetInfoAgency } from '../requests';

/** A product and what buyers say of it. Who already knows it shows it at once. */
export function useProduct(id: Id, known?: StoreProduct) {
  const [product, setProduct] = useState(known?.product_code ? known : undefined);
  const [feedback, setFeedback] = useState<ReviewSummary>();
  const [isLoading, setLoading] = useState(true);

  const getProductByID = useCallback(async () => {
    setLoading(true);
    try {
      const { data } = await getProduct(id);
      if (data) setProduct(data);
      handleGetInfoAgency();
    } catch (error) {
      flashMessageShowError(error);
    }
    setLoading(false);
  }, [id]);

  useEffect(() => {
    getProductByID();
    getFeedbackProduct(id).then(
      ({ data }) => setFeedback(data ?? undefined),
      // The product itself says that there is no connection.
      () => {},
    );
  }, [id, getProductByID]);

  return { product, feedback, isLoading, getProductByID };
}
