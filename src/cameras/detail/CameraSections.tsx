import { useState } from 'react';
import * as routes from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { type TextKey, translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import { ModalTextInput } from '../../components/ModalTextInput';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import type { InfoSectionProps } from '../../device/family';
import { maySet } from '../../device/maySet';
import type { DeviceScreen } from '../../device/screens';
import type { CameraSettings } from '../../platform/cameraSdk/types';
import { ModalChangerPasswordCamera } from './ModalChangerPasswordCamera';
import { useCameraSetting } from './useCameraSetting';

// What can be set on a camera of the maker's cloud, in the cards of its information page.

type SwitchSetting = {
  [S in keyof CameraSettings]: CameraSettings[S] extends boolean ? S : never;
}[keyof CameraSettings];

interface SwitchRowProps extends InfoSectionProps {
  setting: SwitchSetting;
  icon: string;
  text: TextKey;
}

/** It moves when the camera has taken the change. */
function SwitchRow({ device, refreshes, setting, icon, text }: SwitchRowProps) {
  const { value, isLoading, failure, isSaving, save } = useCameraSetting(
    device,
    setting,
    refreshes,
  );
  return (
    <SettingSwitch
      icon={icon}
      text={translate(text)}
      sub={
        value === undefined ? ((isLoading ? null : failure) ?? translate('tile.asked')) : undefined
      }
      value={value}
      isSaving={isSaving}
      mayChange={() => maySet(device)}
      onChange={save}
    />
  );
}

const open = (route: DeviceScreen, device: InfoSectionProps['device']) => () =>
  maySet(device) && RootNavigator.navigate(route, { deviceId: device.id });

export function PictureSection(props: InfoSectionProps) {
  return (
    <>
      <SwitchRow {...props} setting="isFlipped" icon="flip-vertical" text="camera.flip" />
      <SwitchRow {...props} setting="isMirrored" icon="flip-horizontal" text="camera.mirror" />
      <ModalChangerWatermark {...props} />
      <InfoRow
        icon="lightbulb-on-outline"
        title="camera.lightBulb.title"
        onPress={open(routes.KEY_NAME_CAMERA_LIGHT, props.device)}
      />
      <InfoRow
        icon="axis-arrow"
        title="camera.setPositionTitle"
        onPress={open(routes.KEY_NAME_SET_VIZO_POSITION, props.device)}
      />
    </>
  );
}

/** The text in the corner of its pictures. */
function ModalChangerWatermark({ device, refreshes }: InfoSectionProps) {
  const { value, isSaving, save } = useCameraSetting(device, 'watermark', refreshes);
  const [isOpen, setOpen] = useState(false);
  const [error, setError] = useState('');
  return (
    <>
      <InfoRow
        icon="format-text"
        title="camera.watermark"
        sub={value}
        onPress={() => {
          if (maySet(device)) setOpen(true);
        }}
      />
      <ModalTextInput
        isVisible={isOpen}
        title={translate('camera.watermark')}
        inputLabel={translate('camera.watermark')}
        yesText={translate('save')}
        text={value}
        keepTextAfterSubmit
        isLoading={isSaving}
        errMessage={error}
        onHind={() => setOpen(false)}
        onSubmit={async (text) => {
          setError(text ? '' : translate('dataNull'));
          if (text && (await save(text))) setOpen(false);
        }}
      />
    </>
  );
}

const GIGABYTE = 1024;

function storageText({ total, used }: CameraSettings['storage']): string {
  if (!total) return translate('camera.noStorage');
  return translate('camera.storageUsed', {
    percent: Math.round((used / total) * 100),
    total: Math.round(total / GIGABYTE),
  });
}

export function RecordingSection(props: InfoSectionProps) {
  const { device, refreshes } = props;
  const { value: storage } = useCameraSetting(device, 'storage', refreshes);
  return (
    <>
      <InfoRow icon="sd" title="camera.storage" sub={storage ? storageText(storage) : ' '} />
      <SwitchRow {...props} setting="isCompact" icon="zip-box-outline" text="camera.compact" />
      <BlockVideoVizo {...props} />
      <InfoRow
        icon="image-multiple-outline"
        title="camera.imageAlarm"
        onPress={() =>
          RootNavigator.navigate(routes.KEY_NAME_VIZO_IMAGE_ALARM, { deviceId: device.id })
        }
      />
    </>
  );
}

/** minutes */
const SHORTEST = 2;
const LONGEST = 120;

/** How long one recording is. */
function BlockVideoVizo({ device, refreshes }: InfoSectionProps) {
  const { value, isSaving, save } = useCameraSetting(device, 'packetLength', refreshes);
  const [isOpen, setOpen] = useState(false);
  const [error, setError] = useState('');
  const submit = async (text: string) => {
    const minutes = Number.parseInt(text, 10);
    const isFine = minutes >= SHORTEST && minutes <= LONGEST;
    setError(isFine ? '' : translate(text ? 'camera.invalidTime' : 'dataNull'));
    if (isFine && (await save(minutes))) setOpen(false);
  };
  return (
    <>
      <InfoRow
        icon="scissors-cutting"
        title="camera.videoSegmentTime"
        sub={translate('camera.minutes', { count: value ?? '--' })}
        onPress={() => {
          if (maySet(device)) setOpen(true);
        }}
      />
      <ModalTextInput
        isVisible={isOpen}
        title={translate('camera.videoSegmentTime')}
        inputLabel={translate('camera.setVideoSegmentTime')}
        yesText={translate('save')}
        text={String(value ?? SHORTEST)}
        keepTextAfterSubmit
        isLoading={isSaving}
        errMessage={error}
        TextInputViewProps={{ keyboardType: 'number-pad' }}
        onHind={() => setOpen(false)}
        onSubmit={submit}
      />
    </>
  );
}

const actions = { automation: 'camera.collectionAction', sound: 'camera.alarmAction' } as const;

export function AlarmSection(props: InfoSectionProps) {
  const { device, refreshes } = props;
  const action = useCameraSetting(device, 'alarmAction', refreshes);
  return (
    <>
      <SettingChoice
        icon="motion-sensor"
        text={translate('camera.titleActionCamera')}
        sub={action.value && translate(actions[action.value])}
        choices={(['automation', 'sound'] as const).map((value) => ({
          value,
          text: translate(actions[value]),
        }))}
        mayChange={() => maySet(device)}
        isSaving={action.isSaving}
        onChoose={action.save}
      />
      <InfoRow
        icon="calendar-clock-outline"
        title="camera.listAlarm"
        onPress={open(routes.KEY_NAME_LIST_ALARM_VIZO_CAMERA, device)}
      />
      <InfoRow
        icon="music-note-outline"
        title="camera.soundAlarm"
        onPress={open(routes.KEY_NAME_SOUND_ALARM_VIZO, device)}
      />
      <InfoRow
        icon="selection-drag"
        title="camera.scope.title"
        onPress={open(routes.KEY_NAME_SCOPE_ALARM_VIZO_CAMERA, device)}
      />
      <SwitchRow {...props} setting="isHumanMarked" icon="human" text="camera.markPeople" />
    </>
  );
}

export function AccessSection({ device, refreshes }: InfoSectionProps) {
  const { value: system } = useCameraSetting(device, 'system', refreshes);
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <InfoRow
        icon="key-outline"
        title="camera.changePassword"
        onPress={() => {
          if (maySet(device)) setOpen(true);
        }}
      />
      <InfoRow
        icon="tune-variant"
        title="camera.base"
        onPress={open(routes.KEY_NAME_VIZO_SETTING_BASE, device)}
      />
      <InfoRow
        icon="chip"
        title="camera.system"
        sub={system ? `${system.model}, ${system.version} (${system.built})` : ' '}
      />
      <ModalChangerPasswordCamera
        device={device}
        isVisible={isOpen}
        onHind={() => setOpen(false)}
      />
    </>
  );
}
