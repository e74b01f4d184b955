import { CommonActions } from '@react-navigation/native';
import { equalVal } from '../app/helpers/values';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { DeviceRecord } from '../app/records';

interface Params {
  device?: Partial<DeviceRecord>;
  /** the name of the same in screens of timers */
  DEVICE?: Partial<DeviceRecord>;
}

/** Leaves all screens that are about a device, however the person came there. */
export function closeScreensOf({ root_id }: DeviceRecord) {
  const navigation = RootNavigator.navRef();
  const routes = navigation?.getRootState()?.routes ?? [];
  const others = routes.filter(({ params }) => {
    const { device, DEVICE } = (params ?? {}) as Params;
    return !equalVal((device ?? DEVICE)?.root_id, root_id);
  });
  if (others.length < routes.length && others.length > 0)
    navigation?.dispatch(
      CommonActions.reset({ index: others.length - 1, routes: others } as never),
    );
}
