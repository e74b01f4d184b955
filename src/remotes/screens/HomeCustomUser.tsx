import { ScrollView, View } from 'react-native';
import { confirm } from '../../app/alert';
import { type Asker, answer } from '../../app/navigation/asker';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { SettingsButton } from '../../components/devices/SettingsButton';
import { BarButton } from '../../components/pages/BarButton';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { Touch } from '../../components/Touch';
import { removeDevice } from '../../device-info/deletion';
import { keysOf } from '../keys';
import { keyColumns } from '../layouts';
import { KeyTile } from '../parts/KeyTile';
import { sendKey } from '../sendKey';

interface PickParams {
  /** Takes a key for a timer or a scene; nothing is sent then. */
  asker?: Asker<string>;
}

/** A remote that is a plain list of keys. It cannot be changed, only made anew. */
export const HomeCustomUser = ({ route }: DeviceRoute<PickParams>) => (
  <IfDevice route={route}>
    {(device) => <Remote device={device} asker={route.params.asker} />}
  </IfDevice>
);

async function offerDeletion(device: DeviceRecord) {
  const isWanted = await confirm({
    title: device.name,
    message: translate('remote.isOld'),
    ok: translate('delete'),
    cancel: translate('cancel'),
    destructive: true,
  });
  if (isWanted) await removeDevice(device);
}

function Remote({ device, asker }: PickParams & { device: DeviceRecord }) {
  const styles = useStyles();
  return (
    <ScreenFrame
      title={device.name}
      right={
        asker ? undefined : (
          <View style={styles.bar}>
            <BarButton
              icon="pencil-outline"
              label={translate('remote.teach')}
              onPress={() => void offerDeletion(device)}
            />
            <SettingsButton device={device} label="ac.settings" />
          </View>
        )
      }
    >
      <ScrollView contentContainerStyle={styles.keys}>
        {Object.entries(keysOf(device)).map(([place, button]) => (
          <Touch
            key={place}
            aria-label={button.key_name}
            onPress={() => {
              if (!asker) return void sendKey(device, button.key_value);
              answer(asker, place);
              RootNavigator.goBack();
            }}
            style={[styles.key, { width: `${100 / keyColumns()}%` }]}
          >
            <KeyTile button={button} />
          </Touch>
        ))}
      </ScrollView>
    </ScreenFrame>
  );
}

const useStyles = makeStyles(() => ({
  bar: { flexDirection: 'row' },
  keys: { flexDirection: 'row', flexWrap: 'wrap', padding: space.m },
  key: { aspectRatio: 1, padding: space.xs },
}));
