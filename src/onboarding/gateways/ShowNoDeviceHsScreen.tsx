import { translate } from '../../app/texts/translate';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { FunctionCustom } from '../../device/kinds/FunctionCustom';
import { getDeviceTypeName } from '../../device/kinds/names';
import { ConfigBoxView } from '../common/ConfigBoxView';
import { pictures } from '../common/pictures';

interface ShowNoDeviceHsScreenProps {
  route: { params: { device: ScannedDevice } };
}

/** Shown if the user wants to add a device to a gateway, and the house has none. */
export function ShowNoDeviceHsScreen({ route }: ShowNoDeviceHsScreenProps) {
  const { device } = route.params;
  const texts = [translate('descriptionConfigHsText', { name: getDeviceTypeName(device) })];
  if (FunctionCustom.isTypeSensorWithOutHS(device.root_type))
    texts.push(translate('gateway.orWithout', { way: translate('configSensorNotHS') }));
  return (
    <ScreenFrame title={translate('configDevice')}>
      <ConfigBoxView picture={pictures.gateway} title={translate('noHsDeviceText')} texts={texts} />
    </ScreenFrame>
  );
}
