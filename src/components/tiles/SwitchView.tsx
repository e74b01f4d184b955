import { StyleSheet, View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { useIsNear } from '../../bluetooth/near';
import { checkOnline, DeviceStatus } from '../../device/DeviceStatus';
import type { TileCorner } from '../../device/family';
import { tileOf } from '../../device/family';
import { CustomSwitch, SwitchTrack } from '../buttons/CustomSwitch';
import { useIsCommanded } from '../devices/useIsCommanded';
import { getDeviceStatusColor, getLevelWifi, isBadlyConnected, ViewShowWifi } from './connection';
import { EntranceButtons, entranceActions } from './EntranceButtons';
import { useHasHoldHint } from './holdHint';
import { Glow, useIsNewcomer, WaitingRing } from './newcomer';
import { longPressTile, pressTile } from './press';
import { TileFrame } from './TileFrame';
import { Mark } from './TileMarks';

const { DEVICE_UPDATING, DEVICE_ONLINE_LAST_VER_ESP, DEVICE_SWITCH_TURN_VALUE_OFF } = DeviceStatus;

/** After the sign-in nobody knows how a device is until it has answered, or been silent for too long. */
const isAsked = ({ status }: DeviceRecord) => (status ?? null) === null;
/** It is drawn as neither on nor offline meanwhile. */
const neutral = { status: DEVICE_ONLINE_LAST_VER_ESP, value: DEVICE_SWITCH_TURN_VALUE_OFF };

/** The state of a device in a word, and whether somebody has to do something about it. */
export function statusOf(device: DeviceRecord): { text: string; isUrgent?: boolean } {
  const { isAlarm, notice, statusText, isOn } = tileOf(device);
  if (isAlarm?.(device)) return { text: translate('tile.alarm'), isUrgent: true };
  if (isAsked(device)) return { text: translate('tile.asked') };
  if (device.status === DEVICE_UPDATING) return { text: translate('tile.updating') };
  if (!checkOnline(device)) return { text: translate('offline') };
  const missing = notice?.(device);
  if (missing) return { text: missing, isUrgent: true };
  const state = isOn ? (isOn(device) ? 'on' : 'off') : 'online';
  return { text: statusText?.(device) ?? translate(state) };
}

interface CornerProps {
  device: DeviceRecord;
  corner: TileCorner;
  /** it was switched and has not answered yet */
  isWaiting: boolean;
}

function Corner({ device, corner, isWaiting }: CornerProps) {
  const palette = useTheme();
  if (!('isOn' in corner)) return <Mark {...corner} />;
  const { isOn, onPress } = corner;
  const look = {
    value: isOn,
    isWaiting,
    size: isIpadOrTablet() ? 'medium' : 'small',
    activeColor: checkOnline(device) ? palette.main : palette.iconDeviceOffline,
  } as const;
  if (onPress) return <CustomSwitch {...look} aria-label={device.name} onValueChange={onPress} />;
  // The tile as a whole is the switch; this shows where it stands.
  return (
    <View aria-hidden style={{ pointerEvents: 'none' }}>
      <SwitchTrack {...look} />
    </View>
  );
}

/** The tile of every device that is no hub. */
export function SwitchView({ device: known }: { device: DeviceRecord }) {
  const device = isAsked(known) ? { ...known, ...neutral } : known;
  const tile = tileOf(device);
  const corner = tile.corner?.(device);
  const isNear = useIsNear(known);
  const hasHint = useHasHoldHint(known.id);
  const isNew = useIsNewcomer(known.root_id);
  const isWaiting = useIsCommanded(known);
  const status = isWaiting ? { text: translate('tile.sending') } : statusOf(known);
  const canMove = (checkOnline(known) || isNear) && tile.canMove?.(device);
  const isSwitch = corner && 'isOn' in corner && !corner.onPress;
  return (
    <View style={styles.tile}>
      <TileFrame
        device={device}
        isOn={checkOnline(device) && tile.isOn?.(device)}
        isAlarm={tile.isAlarm?.(device)}
        role={isSwitch ? 'switch' : 'button'}
        aria-busy={isWaiting}
        aria-checked={isSwitch ? corner.isOn : undefined}
        connection={isBadlyConnected(known) ? getLevelWifi(device) : undefined}
        connectionColor={getDeviceStatusColor(known)}
        hint={hasHint ? translate('tile.hold') : undefined}
        status={isNear && !isWaiting && !checkOnline(known) ? translate('tile.near') : status.text}
        isUrgent={status.isUrgent}
        corner={corner && !isAsked(known) && <Corner {...{ device, corner, isWaiting }} />}
        buttons={canMove ? <EntranceButtons device={device} /> : undefined}
        {...(canMove && entranceActions(device))}
        onPress={() => pressTile(device.id)}
        onLongPress={() => longPressTile(device.id)}
      />
      <ViewShowWifi device={device} />
      {isWaiting ? <WaitingRing /> : isNew ? <Glow /> : null}
    </View>
  );
}

const styles = StyleSheet.create({ tile: { width: '100%' } });
