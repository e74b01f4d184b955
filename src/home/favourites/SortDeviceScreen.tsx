import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { isIpad } from '../../app/helpers/phone';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { DragGrid } from '../../components/DragGrid';
import { ScreenFrame } from '../../components/ScreenFrame';
import { getDeviceById } from '../../device/lookup';
import { saveDeviceSuggest } from '../../device/requests';
import { updateListDeviceSuggestById } from '../../sharing/favourites';
import { ItemDeviceBig } from './ItemDeviceBig';

interface SortDeviceScreenProps {
  route: { params?: { listDeviceSuggest?: string[] } };
}

/** Puts the devices in order that were just chosen as favourites, and saves them. */
export function SortDeviceScreen({ route }: SortDeviceScreenProps) {
  const [ids, setIds] = useState(route.params?.listDeviceSuggest ?? []);
  const [isSaving, setSaving] = useState(false);
  const save = async () => {
    setSaving(true);
    try {
      const { message } = await saveDeviceSuggest(ids);
      updateListDeviceSuggestById(ids);
      RootNavigator.popToTop();
      flashMessageShowSuccess(message);
    } catch (error) {
      flashMessageShowError(error);
      setSaving(false);
    }
  };
  return (
    <ScreenFrame
      title={translate('sortDevice')}
      action={{ text: translate('save'), onPress: save, loading: isSaving }}
    >
      <DragGrid
        data={ids}
        keyOf={(id) => id}
        labelOf={(id) => getDeviceById(id)?.name ?? ''}
        onSort={setIds}
        numColumns={isIpad ? 5 : 3}
        itemHeight={(width) => width}
        gap={space.l}
        contentContainerStyle={styles.list}
        renderItem={(id) => <ItemDeviceBig device={{ id }} disableTouch />}
      />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({ list: { padding: space.l } });
