import * as kinds from '../../app/constants/kinds';
import { KEY_NAME_RF_CHILD_NEARBY } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { type TextKey, translate } from '../../app/texts/translate';
import { pictureOf } from '../../components/pictures/deviceSource';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import type { ConfigKind } from '../common/adding';
import { ConfigIntro } from '../intro/ConfigIntro';

/** What makes it call a hub; most are pressed. */
const hints: Partial<Record<string, TextKey>> = {
  [kinds.ROOT_TYPE_RF_MOTION]: 'textConfigChildDevice2',
  [kinds.ROOT_TYPE_RF_DOOR]: 'textConfigChildDevice3',
};

interface Props {
  route: { params: { item: ConfigKind } };
}

/** How a radio device is made ready to join a hub. */
export function RfChildViewConfigScreen({ route }: Props) {
  const { name, root_type } = route.params.item;
  return (
    <ScreenFrame title={name}>
      <ConfigIntro
        picture={pictureOf(root_type) ?? ImageRegistry.iconDeviceDefault}
        texts={[translate(hints[root_type] ?? 'textConfigChildDevice1')]}
        onSubmit={() => RootNavigator.navigate(KEY_NAME_RF_CHILD_NEARBY)}
      />
    </ScreenFrame>
  );
}
