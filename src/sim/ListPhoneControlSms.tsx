import { useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import { isPhoneNumber } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { useTheme } from '../app/theme/theme';
import { radius, space } from '../app/theme/tokens';
import { BarButton } from '../components/BarButton';
import { Card } from '../components/Card';
import { IconView } from '../components/IconView';
import { type DeviceRoute, IfDevice } from '../components/IfDevice';
import { MenuItem } from '../components/MenuItem';
import { Message } from '../components/Message';
import { ModalDelete } from '../components/ModalDelete';
import { ModalTextInput } from '../components/ModalTextInput';
import { PullToRefresh } from '../components/PullToRefresh';
import { ImageRegistry } from '../components/pictures/ImageRegistry';
import { ScreenFrame } from '../components/ScreenFrame';
import { Touch } from '../components/Touch';
import { askDevice } from '../device/ask';
import { getDeviceById } from '../device/lookup';
import { isOwenDevice } from '../device/rights';
import { SimCmdNew } from './SimCmdNew';

const MAX = 8;
const ADD = 1;
const DELETE = 2;
/** ms; some devices change their list without a word */
const TAKEN = 1500;

/** The phones that may command a device by SMS. */
export const ListPhoneControlSms = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Phones device={device} />}</IfDevice>
);

const phonesOf = ({ phoneListControlSms: list }: DeviceRecord) =>
  Array.isArray(list) ? list.map(String) : [];

function Phones({ device }: { device: DeviceRecord }) {
  const palette = useTheme();
  const { id, root_type: kind } = device;
  const [isLoading, setLoading] = useState(false);
  const [isAdding, setAdding] = useState(false);
  const [fault, setFault] = useState<string>();
  const [removed, setRemoved] = useState<string>();
  const phones = phonesOf(device);

  const load = useCallback(async () => {
    const record = getDeviceById(id);
    if (!record) return;
    setLoading(true);
    const command = SimCmdNew.getCmdGetListPhoneCanControlBySms(record.root_type);
    await askDevice({ device: record, command }).catch(() =>
      flashMessageShowError(translate('deviceSilent', { nameDevice: record.name })),
    );
    setLoading(false);
  }, [id]);
  useEffect(() => void load(), [load]);

  const edit = async (phone: string, action: typeof ADD | typeof DELETE) => {
    const command = SimCmdNew.getCmdEditPhoneCanControlBySms(kind, phone, action);
    setLoading(true);
    await askDevice({ device, command, timeout: TAKEN }).catch(() => {});
    await load();
    const now = getDeviceById(id);
    if (now && phonesOf(now).includes(phone) !== (action === ADD))
      flashMessageShowError(translate('failAddPhone'));
  };
  const mayEdit = () => {
    if (isOwenDevice(device)) return true;
    flashMessageShowWarning(translate('noAdmin'));
    return false;
  };
  const openAdd = () => {
    if (!mayEdit()) return;
    if (phones.length >= MAX) flashMessageShowWarning(translate('sim.phoneListLimitReached'));
    else setAdding(true);
  };
  const closeAdd = () => {
    setFault(undefined);
    setAdding(false);
  };
  const add = (text: string) => {
    const phone = text.trim();
    if (!isPhoneNumber(phone)) return setFault(translate('plsCheckNB'));
    closeAdd();
    edit(phone, ADD);
  };
  return (
    <ScreenFrame
      title={translate('sim.phoneListControlViaSms')}
      right={
        <BarButton icon="plus" label={translate('sim.addPhoneControlSms')} onPress={openAdd} />
      }
    >
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={<PullToRefresh refreshing={isLoading} onRefresh={load} />}
      >
        {phones.length > 0 ? (
          <Card style={styles.card}>
            {phones.map((phone) => (
              <MenuItem
                key={phone}
                icon="phone"
                text={phone}
                right={
                  <Touch
                    aria-label={`${translate('deletePhone')}: ${phone}`}
                    onPress={() => mayEdit() && setRemoved(phone)}
                  >
                    <IconView icon="trash-can-outline" iconColor={palette.red} />
                  </Touch>
                }
              />
            ))}
          </Card>
        ) : isLoading ? null : (
          <Message picture={ImageRegistry.noData} text={translate('sim.noPhones')} />
        )}
      </ScrollView>
      <ModalTextInput
        isVisible={isAdding}
        title={translate('sim.addPhoneControlSms')}
        inputLabel={translate('phoneNumber')}
        TextInputViewProps={{ keyboardType: 'phone-pad' }}
        yesText={translate('add')}
        errMessage={fault}
        keepTextAfterSubmit
        onHind={closeAdd}
        onSubmit={add}
      />
      <ModalDelete
        isVisible={!!removed}
        title={translate('deletePhone')}
        message={translate('deletePhoneList', { phone: removed })}
        onHind={() => setRemoved(undefined)}
        onDelete={() => {
          if (removed) edit(removed, DELETE);
          setRemoved(undefined);
        }}
      />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, padding: space.l },
  card: { alignItems: 'stretch', borderRadius: radius.l, paddingVertical: space.xs },
});
