import { CATEGORY_CUSTOM_TV, CATEGORY_TV } from '../../app/constants/remotes';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { categoryOf } from '../keys';
import { televisionLayout } from '../layouts';
import { KeyRemote, type KeyRemoteParams } from '../parts/KeyRemote';
import { TryTelevision } from '../parts/TryTelevision';

interface TvParams extends KeyRemoteParams {
  /** The models of this brand are tried out on the hub `device`. */
  brandId?: Id;
  /** A new remote learns its keys through the hub `device`. */
  isNew?: boolean;
}

const library = televisionLayout(false);
const learned = televisionLayout(true);

/** The remote of a television. */
export const HomeTV = ({ route }: DeviceRoute<TvParams>) => {
  const { brandId, isNew, ...params } = route.params;
  const brand = useAppSelector(({ ir }) => ir.listBrandTV?.find(({ id }) => equalVal(id, brandId)));
  return (
    <IfDevice route={route}>
      {(device) =>
        brand ? (
          <TryTelevision hub={device} brand={brand} layout={library} />
        ) : (
          <KeyRemote
            {...params}
            device={device}
            layout={categoryOf(device) === CATEGORY_TV ? library : learned}
            hasFaces={false}
            made={
              isNew ? { title: translate('remote.new'), category: CATEGORY_CUSTOM_TV } : undefined
            }
          />
        )
      }
    </IfDevice>
  );
};
