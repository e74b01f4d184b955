import { CATEGORY_CUSTOM_TV, CATEGORY_TV } from '../../app/constants/remotes';
import { translate } from '../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { categoryOf } from '../keys';
import { televisionLayout } from '../layouts';
import { KeyRemote, type KeyRemoteParams } from '../parts/KeyRemote';
import { TryTelevision } from '../parts/TryTelevision';
import type { TvBrandEntry } from '../records';

interface TvParams extends KeyRemoteParams {
  /** Its models are tried out on the hub `device`. */
  brand?: TvBrandEntry;
  /** A new remote learns its keys through the hub `device`. */
  isNew?: boolean;
}

const library = televisionLayout(false);
const learned = televisionLayout(true);

/** The remote of a television. */
export const HomeTV = ({ route }: DeviceRoute<TvParams>) => {
  const { brand, isNew, ...params } = route.params;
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
