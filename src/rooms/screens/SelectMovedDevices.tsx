import { useMemo, useState } from 'react';
import { FlatList } from 'react-native';
import { KEY_SELECT_ADDRESS_MOVE_DEVICE } from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { ChoiceRow } from '../../components/ChoiceRow';
import { IconDeviceView } from '../../components/IconDeviceView';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { isOwenHouse } from '../../device/rights';
import { useRooms } from '../../house/useRooms';
import { isTiedToMeter, type WholeDevice, wholeDevices } from '../moving';

/** Chooses the devices that are to move to another room or house. */
export function SelectMovedDevices() {
  const styles = useStyles();
  const rooms = useRooms();
  const isOwner = useAppSelector(isOwenHouse);
  const devices = useMemo(() => (isOwner ? wholeDevices(rooms) : []), [isOwner, rooms]);
  const [chosen, setChosen] = useState<readonly string[]>([]);

  const toggle = (device: WholeDevice) => {
    const { root_id } = device;
    if (chosen.includes(root_id)) setChosen(chosen.filter((other) => other !== root_id));
    else if (isTiedToMeter(device)) flashMessageShowWarning(translate('deviceLinkAtmWarning'));
    else setChosen([...chosen, root_id]);
  };
  const goOn = () => {
    const listSelect = devices
      .filter(({ root_id }) => chosen.includes(root_id))
      .map(({ root_type, devices: channels }) => ({
        root_type,
        devices: channels.map(({ id, name }) => ({ id, name })),
      }));
    if (listSelect.length === 0) flashMessageShowWarning(translate('deviceSelectedNull'));
    else RootNavigator.navigate(KEY_SELECT_ADDRESS_MOVE_DEVICE, { listSelect });
  };

  return (
    <ScreenFrame
      title={translate('moveDevice')}
      action={devices.length > 0 ? { text: translate('next'), onPress: goOn } : undefined}
    >
      {devices.length === 0 ? (
        <Message
          picture={ImageRegistry.noData}
          text={translate(isOwner ? 'noDevice' : 'notOperateHome')}
        />
      ) : (
        <FlatList
          data={devices}
          keyExtractor={({ root_id }) => root_id}
          style={styles.card}
          renderItem={({ item }) => (
            <ChoiceRow
              role="checkbox"
              isChosen={chosen.includes(item.root_id)}
              text={item.devices.map(({ name }) => name).join(', ')}
              sub={item.root_id}
              onPress={() => toggle(item)}
            >
              {item.devices[0] ? <IconDeviceView device={item.devices[0]} size={28} /> : null}
            </ChoiceRow>
          )}
        />
      )}
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  card: {
    flexGrow: 0,
    marginHorizontal: space.l,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
}));
