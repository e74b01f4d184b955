import { translate } from '../../app/texts/translate';
import { WebPage } from '../../components/pages/WebPage';
import { StoreFrame } from '../../store/parts/StoreAppBar';

interface DetailOrderExpressScreenProps {
  /** `link`: the carrier's page about the parcel */
  route: { params: { link: string } };
}

/** Where a parcel is. */
export function DetailOrderExpressScreen({ route: { params } }: DetailOrderExpressScreenProps) {
  const title = translate('orders.track');
  return (
    <StoreFrame title={title}>
      <WebPage address={params.link} title={title} />
    </StoreFrame>
  );
}
