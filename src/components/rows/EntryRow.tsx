import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, space, TOUCH } from '../../app/theme/tokens';
import { getRoomNameDevice } from '../../device/state';
import { getIconDeviceByColor } from '../devices/getIconDeviceByColor';
import { IconView } from '../IconView';
import { TextView } from '../TextView';
import { Touch } from '../Touch';
import { RightActionIcon } from './RightActionIcon';

interface EntryRowProps {
  picture: ReactNode;
  name: string;
  /** below the name */
  place?: string;
  /** what it does or reports */
  text?: string;
  /** that is still to be chosen */
  isOpen?: boolean;
  onPress?: () => void;
  /** without it the row cannot be taken out */
  onRemove?: () => void;
}

/** A step or a condition in an editor. */
export function EntryRow(props: EntryRowProps) {
  const { picture, name, place, text, isOpen, onPress, onRemove } = props;
  const palette = useTheme();
  const styles = useStyles();
  const content = (
    <>
      <View style={styles.picture}>{picture}</View>
      <View style={styles.texts}>
        <TextView text={name} numberOfLines={2} style={styles.name} />
        {place ? <TextView text={place} numberOfLines={1} style={styles.place} /> : null}
      </View>
      {text ? (
        <TextView
          text={text}
          numberOfLines={2}
          style={[styles.text, isOpen && { color: palette.red }]}
        />
      ) : null}
      {onPress && !onRemove ? <RightActionIcon /> : null}
    </>
  );
  return (
    <View style={styles.row}>
      {onPress ? (
        <Touch
          aria-label={[name, text].filter(Boolean).join(', ')}
          onPress={onPress}
          style={styles.main}
        >
          {content}
        </Touch>
      ) : (
        <View style={styles.main}>{content}</View>
      )}
      {onRemove ? (
        <Touch
          aria-label={translate('editor.remove', { name })}
          onPress={onRemove}
          style={styles.remove}
        >
          <IconView
            icon="close"
            iconSize={20}
            iconColor={palette.textHind}
            iconStyle={{ margin: 0 }}
          />
        </Touch>
      ) : null}
    </View>
  );
}

interface DeviceRowProps extends Pick<EntryRowProps, 'onPress' | 'onRemove'> {
  device: DeviceRecord;
  /** in words; empty while it is still to be chosen */
  text: string;
  /** says that then */
  open?: TextKey;
}

/** A device with what it does or reports. */
export function DeviceRow({ device, text, open = 'selectAction', ...actions }: DeviceRowProps) {
  const palette = useTheme();
  return (
    <EntryRow
      picture={getIconDeviceByColor(device, 28, palette.iconDeviceOn)}
      name={device.name}
      place={getRoomNameDevice(device)}
      text={text || translate(open)}
      isOpen={!text}
      {...actions}
    />
  );
}

/** A sign in place of the picture of a device. */
export const Sign = ({ icon }: { icon: string }) => (
  <IconView
    icon={icon}
    iconSize={24}
    iconColor={useTheme().iconDeviceOn}
    iconStyle={{ margin: 0 }}
  />
);

const useStyles = makeStyles((palette) => ({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 56 },
  main: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'stretch',
    gap: space.m,
    paddingVertical: space.s,
    paddingLeft: space.m,
    paddingRight: space.s,
  },
  picture: { width: 32, alignItems: 'center' },
  texts: { flex: 1 },
  name: { fontSize: fontSize.body },
  place: { marginTop: 2, fontSize: fontSize.small, color: palette.textSubTitle },
  text: {
    maxWidth: '45%',
    fontSize: fontSize.small,
    fontWeight: fontWeight.bold,
    textAlign: 'right',
    color: palette.main,
  },
  remove: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
}));
