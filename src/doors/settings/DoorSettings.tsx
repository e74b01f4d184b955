import { useEffect } from 'react';
import {
  LIST_DOOR_SUPPORT_OPEN_EMERGENCY,
  VERSION_DOOR_SUPPORT_OPEN_EMERGENCY,
} from '../../app/constants/doors';
import * as routes from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import { checkOnline } from '../../device/DeviceStatus';
import { changeDataExtra } from '../../device/dataExtra';
import { keepDoorSetting } from '../../device/doorSettings';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { InfoSectionProps } from '../../device/family';
import { getDeviceById } from '../../device/lookup';
import { maySet, mayTellSetting } from '../../device/maySet';
import { DoorNumberCodeMQTT as Codes } from '../codes';
import { DoorCmd } from '../commands';
import { sendToDoor } from '../control';
import { openPercentOf } from '../openPercent';
import { offersOwnWifi, wifiPasswordOf } from '../ownWifi/password';
import { EmergencySwitch, mayChangeSafety } from './EmergencySwitch';
import { setOnDoor } from './setOnDoor';

const bells: [code: number, text: TextKey][] = [
  [Codes.off_bell_door, 'door.bellOff'],
  [Codes.lock_bell_door, 'door.bellLocked'],
  [Codes.unlock_bell_door, 'door.bellMoving'],
];
const bellText = ({ bell }: DeviceRecord) => {
  if (equalVal(bell as number, Codes.on_bell_door)) return translate('door.bellOn');
  const [, text] = bells.find(([code]) => equalVal(bell as number, code)) ?? [];
  return translate(text ?? 'door.bellMoving');
};

const opensInEmergency = ({ root_type: kind, version }: DeviceRecord) =>
  FunctionCustom.isTypeDoorMesh(kind) ||
  (LIST_DOOR_SUPPORT_OPEN_EMERGENCY.has(kind) &&
    Number(version) >= VERSION_DOOR_SUPPORT_OPEN_EMERGENCY);

const offerOwnWifi = (door: DeviceRecord, isOn: boolean) =>
  changeDataExtra(door, (extra) => {
    extra.isShowFunctionConnectWifi = isOn;
  }).catch(flashMessageShowError);

/** All that can be set on a roller door. What it keeps itself changes here when it has said so. */
export function DoorSettings({ device: door, refreshes }: InfoSectionProps) {
  const { id } = door;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const now = getDeviceById(id);
    if (!now || !checkOnline(now)) return;
    const questions = [DoorCmd.getSafetyLock(now), DoorCmd.bell(now, Codes.status_bell_door)];
    for (const question of questions) sendToDoor(now, question);
  }, [id, refreshes]);

  const percent = openPercentOf(door);
  const open = (route: string) => () => RootNavigator.navigate(route, { device: door });
  const isSafe = equalVal(door.relay_type, 2);
  return (
    <>
      {FunctionCustom.isTypeDoorSupportOpenPercent(door) ? (
        <MenuItem
          icon="arrow-collapse-up"
          text={translate('door.openPercent')}
          sub={percent === undefined ? translate('door.percentOpenNotSetting') : `${percent}%`}
          right={<RightActionIcon />}
          onPress={open(routes.KEY_NAME_SETTING_PERCENT_DOOR)}
        />
      ) : null}
      <SettingChoice
        icon="volume-high"
        text={translate('settingBellDoor')}
        sub={bellText(door)}
        choices={bells.map(([value, text]) => ({ value, text: translate(text) }))}
        mayChange={() => mayTellSetting(door)}
        onChoose={(code) => void setOnDoor(door, DoorCmd.bell(door, code))}
      />
      <SettingSwitch
        icon="shield-lock-outline"
        text={translate('saveLock')}
        sub={translate('saveLockDescription')}
        value={isSafe}
        mayChange={() => mayChangeSafety(door)}
        onChange={(isOn) => void setOnDoor(door, DoorCmd.setSafetyLock(door, isOn))}
      />
      {opensInEmergency(door) ? <EmergencySwitch door={door} /> : null}
      <MenuItem
        icon="arrow-expand-vertical"
        text={translate('door.height')}
        right={<RightActionIcon />}
        onPress={() => mayTellSetting(door) && open(routes.KEY_NAME_SETTING_HEIGHT_DOOR)()}
      />
      {/* Gateways do not pass these on. */}
      {FunctionCustom.isTypeDoorMesh(door.root_type) ? null : (
        <MenuItem
          icon="gesture-tap-button"
          text={translate('door.timeDebounceButtonPress')}
          right={<RightActionIcon />}
          onPress={() => maySet(door) && open(routes.KEY_NAME_SETTING_TIME_PRESS_DOOR)()}
        />
      )}
      {wifiPasswordOf(door) ? (
        <SettingSwitch
          icon="access-point"
          text={translate('door.offerWifi')}
          sub={translate('door.offerWifiDescription')}
          value={offersOwnWifi(door)}
          mayChange={() => maySet(door)}
          onChange={(isOn) => void offerOwnWifi(door, isOn)}
        />
      ) : null}
      <SettingSwitch
        icon="information-off-outline"
        text={translate('door.hideHint')}
        value={door.isHindHint === true}
        mayChange={() => true}
        onChange={(isOn) => void keepDoorSetting(door, 'isHindHint', isOn)}
      />
    </>
  );
}
