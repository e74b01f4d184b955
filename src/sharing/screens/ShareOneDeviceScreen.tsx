import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { DEFAULT_LIST_ARRAY_PERMISSIONS } from '../../app/constants/roles';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, Id } from '../../app/records';
import { appStore } from '../../app/store';
import { suggestionDone } from '../../app/suggestionDone';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { extraOf } from '../../device/extraOf';
import { getListDeviceDriverLedByRoot } from '../../device/helpers/ledGroups';
import { devicesOf } from '../../device/lookup';
import { PermissionCards } from '../parts/PermissionCards';
import { PermissionList } from '../parts/PermissionList';
import { RecipientForm } from '../parts/RecipientForm';
import { getListPermissionByDevice, wholePermission } from '../permissions';
import { type Recipient, sharedUsers } from '../recipients';
import { shareDevice } from '../share';
import { useRecipient } from '../useRecipient';

interface ShareOneDeviceParams {
  /** all lamps of the LED network that the device leads */
  isShareListLed?: boolean;
  /** only these of them */
  lampIds?: readonly Id[];
}

const indexOf = (lamp: DeviceRecord) => Number(extraOf(lamp).index) || 0;

/** Leaves out what the person has already: asked for it again, the server may refuse all of them. */
function withoutKnown(lamps: readonly DeviceRecord[], { field }: Recipient) {
  const isHis = ({ id }: DeviceRecord) =>
    appStore
      .getState()
      .device.shared?.some(
        (share) =>
          equalVal(share.id, id) &&
          ('phone' in field ? share.user_phone === field.phone : share.user_email === field.email),
      );
  const others = lamps.filter((lamp) => !isHis(lamp));
  return others.length > 0 ? others : lamps;
}

/** Shares a device with somebody, and says what he may do with it. */
export const ShareOneDeviceScreen = ({ route }: DeviceRoute<ShareOneDeviceParams>) => (
  <IfDevice route={route}>{(device) => <Page {...route.params} device={device} />}</IfDevice>
);

function Page({
  device,
  isShareListLed,
  lampIds,
}: ShareOneDeviceParams & { device: DeviceRecord }) {
  const to = useRecipient(sharedUsers);
  const [items, setItems] = useState(() => getListPermissionByDevice(device));
  // of kinds without single rights
  const [isBasic, setBasic] = useState(true);
  const [isLoading, setLoading] = useState(false);

  const devicesFor = (person: Recipient) => {
    if (!isShareListLed) return [device];
    const lamps = lampIds
      ? devicesOf(lampIds)
      : getListDeviceDriverLedByRoot(device).sort((a, b) => indexOf(a) - indexOf(b));
    return withoutKnown(lamps, person);
  };
  const share = async () => {
    const person = to.recipient();
    if (!person) return;
    const permission =
      items.length === 0 && isBasic ? DEFAULT_LIST_ARRAY_PERMISSIONS : wholePermission(items);
    if (permission.length === 0) return flashMessageShowWarning(translate('share.noRights'));
    setLoading(true);
    try {
      await shareDevice(devicesFor(person), person, { permission });
      flashMessageShowSuccess(translate('share.devicesDone'));
      appStore.dispatch(suggestionDone(device.root_id));
      await to.done(person);
      // Behind this screen may lie the one on which the lamps were chosen.
      if (isShareListLed) RootNavigator.pop(lampIds ? 2 : 1);
    } catch (error) {
      flashMessageShowError(error);
    } finally {
      setLoading(false);
    }
  };

  return (
    <ScreenFrame
      title={translate('share.device', { name: device.name })}
      action={{
        text: translate('share'),
        onPress: share,
        loading: isLoading,
        disabled: to.isEmpty,
      }}
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        style={styles.scroll}
        contentContainerStyle={styles.page}
      >
        <RecipientForm of={to} />
        {items.length > 0 ? (
          <PermissionList items={items} onChange={setItems} />
        ) : (
          <PermissionCards isBasic={isBasic} onChange={setBasic} />
        )}
      </ScrollView>
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1 },
  page: { padding: space.l, paddingTop: 0, gap: space.l },
});
