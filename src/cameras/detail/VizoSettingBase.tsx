import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { createGroupMenuStyle } from '../../components/createGroupMenuStyle';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { InfoRow } from '../../components/InfoRow';
import { ModalAction } from '../../components/ModalAction';
import { ItemNumPicker } from '../../components/pickers/ItemNumPicker';
import { getLevelWifiImgRequire } from '../../components/pictures/signals';
import { ScreenFrame } from '../../components/ScreenFrame';
import { SettingSwitch } from '../../components/SettingRows';
import { isUserAdmin } from '../../device/rights';
import { vizoCameraStrengthFromRssi } from '../../device/signal';
import { useCameraSetting } from './useCameraSetting';

/** How loud a camera is, how it evens out light, and how it hears the network. */
export const VizoSettingBase = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Settings device={device} />}</IfDevice>
);

function Settings({ device }: { device: DeviceRecord }) {
  const palette = useTheme();
  const isStaff = useAppSelector((state) => isUserAdmin(state.user));
  const volume = useCameraSetting(device, 'volume');
  const { value: wifi } = useCameraSetting(device, 'wifi');
  const { value: signal } = useCameraSetting(device, 'signal');
  const wdr = useCameraSetting(device, 'isWdr');
  const language = useCameraSetting(device, 'language');
  const [isOpen, setOpen] = useState(false);
  return (
    <ScreenFrame title={translate('camera.base')}>
      <View style={createGroupMenuStyle(palette)}>
        <InfoRow
          icon="volume-high"
          title="camera.volume"
          sub={volume.value === undefined ? '--' : `${volume.value}%`}
          isBusy={volume.isSaving}
          onPress={() => setOpen(true)}
        />
        <InfoRow
          image={signal && getLevelWifiImgRequire(vizoCameraStrengthFromRssi(signal))}
          icon={signal ? undefined : 'wifi'}
          title="camera.wifi"
          sub={wifi?.SSID}
        />
        <SettingSwitch
          icon="image-filter-black-white"
          text={translate('camera.wdr')}
          sub={wdr.value === undefined ? '--' : translate(wdr.value ? 'on' : 'off')}
          value={wdr.value}
          mayChange={() => true}
          onChange={wdr.save}
        />
        {isStaff ? (
          <InfoRow
            icon="translate"
            title="camera.language"
            sub={language.value}
            isBusy={language.isSaving}
            onPress={() => language.save('Vietnamese')}
          />
        ) : null}
      </View>
      {isOpen ? (
        <ModalVolume
          initValue={volume.value ?? 0}
          onHind={() => setOpen(false)}
          onSubmit={volume.save}
        />
      ) : null}
    </ScreenFrame>
  );
}

const LOUDEST = 100;

interface ModalVolumeProps {
  initValue: number;
  onHind: () => void;
  onSubmit: (volume: number) => void;
}

function ModalVolume({ initValue, onHind, onSubmit }: ModalVolumeProps) {
  const [value, setValue] = useState(initValue);
  const step = (by: number) => setValue((value + by + LOUDEST + 1) % (LOUDEST + 1));
  return (
    <ModalAction
      isVisible
      title={translate('camera.volume')}
      yesText={translate('save')}
      onHind={onHind}
      onYes={() => {
        onHind();
        if (value !== initValue) onSubmit(value);
      }}
    >
      <View style={styles.picker}>
        <ItemNumPicker
          title={translate('camera.volume')}
          value={value}
          max={LOUDEST + 1}
          isNoConvertTime
          onIncrement={() => step(1)}
          onDecrement={() => step(-1)}
          onSelectValue={(text) => setValue(Number(text))}
          textStyle={styles.number}
        />
      </View>
    </ModalAction>
  );
}

const styles = StyleSheet.create({
  picker: { alignItems: 'center', marginTop: space.m },
  number: { fontSize: fontSize.headline },
});
