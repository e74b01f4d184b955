import { useEffect, useState } from 'react';
import { View } from 'react-native';
import {
  BLIND_CLASSIFY_ONE_WINDOW,
  BLIND_CLASSIFY_TWO_WINDOWS,
  BLIND_DIRECTION_LEFT,
  BLIND_DIRECTION_RIGHT,
} from '../../app/constants/blinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { AppModal } from '../../components/AppModal';
import { LoadingView } from '../../components/LoadingView';
import { MenuItem } from '../../components/MenuItem';
import { ModalYesNo } from '../../components/ModalYesNo';
import { RightActionIcon } from '../../components/RightActionIcon';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import { TextView } from '../../components/TextView';
import { extraOf } from '../../device/extraOf';
import type { InfoSectionProps } from '../../device/family';
import { BlindCmd } from '../../device/frames/BlindCmd';
import { getDeviceById } from '../../device/lookup';
import { maySet, mayTellSetting } from '../../device/maySet';
import { MQTTControl } from '../../device/mqtt/send';
import { setLoadingBlind } from '../slices';
import {
  hasRemoteDirection,
  isBlindPair,
  isCurtainController,
  isDirectionLeftBlind,
  isOneWindowBlind,
  isScrollBlind,
  isSupportChangeSpeed,
} from './blind';
import { tellBlind } from './commands';
import {
  apiUpdateInfoBlindwifi,
  handleAddBlindSide,
  handleDeleteBlindSide,
  loadListBlind,
  reGetWidthBlind,
  saveIsRolled,
} from './settings';

const { VAL_BLIND_SPEED_LOW, VAL_BLIND_SPEED_MEDIUM, VAL_BLIND_SPEED_HEIGHT } = BlindCmd;
const speeds: [speed: number, text: TextKey][] = [
  [VAL_BLIND_SPEED_LOW, 'blind.speedLow'],
  [VAL_BLIND_SPEED_MEDIUM, 'blind.speedMedium'],
  [VAL_BLIND_SPEED_HEIGHT, 'blind.speedHigh'],
];
const isOn = (value: Numeric | undefined) => equalVal(value, 1);

/** The settings of a blind or curtain on its information page. */
export function SettingBlindView({ device, refreshes }: InfoSectionProps) {
  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const blind = getDeviceById(id);
    if (blind && isSupportChangeSpeed(blind))
      MQTTControl.send(blind, BlindCmd.getCmdGetSpeedBlind(blind.root_type));
  }, [id, refreshes]);
  return (
    <>
      <Shape device={device} />
      <Partner device={device} />
      <Motor device={device} />
      <Remote device={device} />
      {isCurtainController(device) ? <Rail device={device} /> : null}
    </>
  );
}

interface PartProps {
  device: DeviceRecord;
}

/** What the picture of the blind looks like. */
function Shape({ device }: PartProps) {
  const mayChange = () => maySet(device);
  const isRolled = isScrollBlind(device);
  const isOne = isOneWindowBlind(device);
  const one = { value: BLIND_CLASSIFY_ONE_WINDOW, text: translate('blind.oneWindow') };
  const two = { value: BLIND_CLASSIFY_TWO_WINDOWS, text: translate('blind.twoWindow') };
  const right = { value: BLIND_DIRECTION_RIGHT, text: translate('blind.directionRight') };
  const left = { value: BLIND_DIRECTION_LEFT, text: translate('blind.directionLeft') };
  return (
    <>
      <SettingSwitch
        icon="blinds-horizontal"
        text={translate('blind.blindScrollUI')}
        value={isRolled}
        mayChange={mayChange}
        onChange={(value) => void saveIsRolled(device, value)}
      />
      {isRolled ? null : (
        <SettingChoice
          icon="curtains"
          text={translate('blind.selectTypeBlind')}
          sub={(isOne ? one : two).text}
          choices={[one, two]}
          mayChange={mayChange}
          onChoose={(value) => apiUpdateInfoBlindwifi(device, 'classify', value)}
        />
      )}
      {isOne && !isRolled ? (
        <SettingChoice
          icon="arrow-left-right"
          text={translate('blind.chooseSide')}
          sub={(isDirectionLeftBlind(device) ? left : right).text}
          choices={[right, left]}
          mayChange={mayChange}
          onChoose={(value) => apiUpdateInfoBlindwifi(device, 'direction', value)}
        />
      ) : null}
    </>
  );
}

function Partner({ device }: PartProps) {
  const { id, name } = extraOf(device);
  const others = loadListBlind(device);
  const isPair = isBlindPair(device);
  if (!isPair && others.length === 0) return null;
  const choices = others.map((other) => ({
    value: other as DeviceRecord | null,
    text: other.name,
  }));
  return (
    <SettingChoice
      icon="layers-outline"
      text={translate('blind.partner')}
      sub={isPair ? (getDeviceById(id)?.name ?? name) : translate('notSelect')}
      choices={isPair ? [...choices, { value: null, text: translate('blind.noPartner') }] : choices}
      mayChange={() => maySet(device)}
      onChoose={(other) =>
        other ? handleAddBlindSide(device, other) : handleDeleteBlindSide(device)
      }
    />
  );
}

function Motor({ device }: PartProps) {
  const { root_type: kind, speed } = device;
  const mayChange = () => mayTellSetting(device);
  const chosen = speeds.find(([value]) => equalVal(value, speed))?.[1];
  return (
    <>
      {isSupportChangeSpeed(device) ? (
        <SettingChoice
          icon="speedometer"
          text={translate('blind.speed')}
          sub={chosen && translate(chosen)}
          choices={speeds.map(([value, text]) => ({ value, text: translate(text) }))}
          mayChange={mayChange}
          onChoose={(value) => tellBlind(device, BlindCmd.getCmdSetSpeedBlind(value, kind))}
        />
      ) : null}
      <SettingSwitch
        icon="swap-horizontal"
        text={translate('blind.reverseMotor')}
        sub={translate('blind.reverseMotorHint')}
        value={isOn(device.reverse)}
        mayChange={mayChange}
        onChange={(value) => tellBlind(device, BlindCmd.getCmdSetReverse(value, kind))}
      />
    </>
  );
}

/** What a blind says while it learns a radio remote. */
const learning = new Map<number, { text: TextKey; tone: 'quiet' | 'warning' | 'good' | 'bad' }>([
  [0, { text: 'blind.mgsGetRemoteRf', tone: 'quiet' }],
  [BlindCmd.VAL_LEARN_BEGIN_RF, { text: 'blind.mgsDoingRemoteRf', tone: 'warning' }],
  [BlindCmd.VAL_LEARN_SUCCESS_RF, { text: 'blind.mgsGetRemoteRfSuccess', tone: 'good' }],
  [BlindCmd.VAL_LEARN_FAIL_RF, { text: 'blind.mgsGetRemoteRfFail', tone: 'bad' }],
]);

function Remote({ device }: PartProps) {
  const palette = useTheme();
  const { root_type: kind } = device;
  const mayChange = () => mayTellSetting(device);
  const state = learning.get(Number(device.processLearnRf ?? 0));
  const colors = {
    quiet: palette.textSubTitle,
    warning: palette.door.warning,
    good: palette.door.iconDeviceOn,
    bad: palette.door.red,
  };
  return (
    <>
      <MenuItem
        icon="remote"
        text={translate('blind.learnRemote')}
        sub={state && translate(state.text)}
        styleSubContent={state && { color: colors[state.tone] }}
        right={<RightActionIcon />}
        onPress={() => mayChange() && tellBlind(device, BlindCmd.getCmdLearnRf(kind))}
      />
      {hasRemoteDirection(device) ? (
        <SettingSwitch
          icon="swap-vertical"
          text={translate('blind.reverseRemote')}
          value={isOn(device.reverse_rf)}
          mayChange={mayChange}
          onChange={(value) => tellBlind(device, BlindCmd.reverseRemote(kind, value ? 1 : 0))}
        />
      ) : null}
    </>
  );
}

/** What only curtain controllers have: a bell, and a rail that they measure. */
function Rail({ device }: PartProps) {
  const [isAsking, setAsking] = useState(false);
  const { root_type: kind } = device;
  return (
    <>
      <SettingSwitch
        icon="bell-outline"
        text={translate('blind.bell')}
        value={isOn(device.buzz)}
        mayChange={() => mayTellSetting(device)}
        onChange={(value) =>
          tellBlind(device, BlindCmd.setCurtainControllerBell(kind, value ? 1 : 0))
        }
      />
      <MenuItem
        icon="arrow-expand-horizontal"
        text={translate('blind.measureAgain')}
        right={<RightActionIcon />}
        onPress={() => maySet(device) && setAsking(true)}
      />
      <ModalYesNo
        isVisible={isAsking}
        title={translate('confirm')}
        message={translate('confirmResetCurtainLength')}
        yesText={translate('ok')}
        onHind={() => setAsking(false)}
        onYes={() => {
          setAsking(false);
          if (mayTellSetting(device)) reGetWidthBlind(device);
        }}
      />
      <LoadingModal />
    </>
  );
}

/** Stands while a curtain measures its rail. */
function LoadingModal() {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const isVisible = useAppSelector((state) => state.blindState.loading);
  return (
    <AppModal isVisible={isVisible}>
      <View style={styles.wait}>
        <LoadingView />
        <TextView text={translate('processingText')} style={styles.text} />
        <AppButton text={translate('exit')} onPress={() => dispatch(setLoadingBlind(false))} />
      </View>
    </AppModal>
  );
}

const useStyles = makeStyles((palette) => ({
  wait: { padding: space.xl, gap: space.l },
  text: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
}));
