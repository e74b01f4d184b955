import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { KEY_NAME_PREVIEW_VIZO_IMAGE } from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { convertDateToStr } from '../../app/helpers/dates';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { LongList } from '../../components/LongList';
import { MenuItem } from '../../components/MenuItem';
import { Message } from '../../components/Message';
import { ProgressView } from '../../components/ProgressView';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { RightActionIcon } from '../../components/RightActionIcon';
import { ScreenFrame } from '../../components/ScreenFrame';
import { AppActionSheet } from '../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextButton } from '../../components/TextButton';
import { cameraSdk } from '../../platform/cameraSdk';
import type { AlarmPictureEntry } from '../../platform/cameraSdk/types';
import { failureText } from '../failures';
import { getCameraByDevice, keyOf } from '../info';
import { ListDayPicker } from '../screen/ListDayPicker';
import { pictureTitle } from './fileNames';

const MAX_IMAGE_PER_PAGE = 50;

/** The pictures that a camera took by itself on a day. */
export const VizoImageAlarm = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Pictures device={device} />}</IfDevice>
);

function Pictures({ device }: { device: DeviceRecord }) {
  const styles = useStyles();
  const { uuid, password } = keyOf(getCameraByDevice(device) ?? {});
  const [day, setDay] = useState(() => new Date());
  const [refreshes, setRefreshes] = useState(0);
  const [pictures, setPictures] = useState<AlarmPictureEntry[]>();
  const [page, setPage] = useState(0);
  const sheet = useRef<SheetHandle>(null);

  const wanted = convertDateToStr(day);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again when the list is pulled down
  useEffect(() => {
    let isCurrent = true;
    const request = { camera: { uuid, password }, day: wanted };
    cameraSdk.ask('getAlarmPictures', request).then(
      (list) => isCurrent && setPictures(list),
      (error) => {
        if (!isCurrent) return;
        setPictures([]);
        flashMessageShowError(failureText(error));
      },
    );
    return () => {
      isCurrent = false;
    };
  }, [uuid, password, wanted, refreshes]);

  const list = pictures ?? [];
  const count = Math.ceil(list.length / MAX_IMAGE_PER_PAGE);
  // A list that was asked for again may have become shorter.
  const current = Math.min(page, Math.max(count - 1, 0));
  const first = current * MAX_IMAGE_PER_PAGE;
  const spanOf = (index: number) => {
    const start = list[index * MAX_IMAGE_PER_PAGE];
    const end = list[Math.min((index + 1) * MAX_IMAGE_PER_PAGE, list.length) - 1];
    return `${start?.mFileEndTime ?? '--'} - ${end?.mFileEndTime ?? '--'}`;
  };
  const step = (icon: string, label: string, to: number) =>
    to === current || to < 0 || to >= count ? (
      <View style={styles.gap} />
    ) : (
      <BarButton icon={icon} label={label} onPress={() => setPage(to)} />
    );

  return (
    <ScreenFrame title={translate('camera.imageAlarm')}>
      <View style={styles.top}>
        <TextButton
          icon="clock-outline"
          text={spanOf(current)}
          disabled={count < 2}
          onPress={() => sheet.current?.open()}
        />
        <ListDayPicker
          value={day}
          onChange={(next) => {
            setPictures(undefined);
            setPage(0);
            setDay(next);
          }}
        />
      </View>
      {!pictures ? (
        <ProgressView />
      ) : list.length === 0 ? (
        <Message picture={ImageRegistry.noData} text={translate('camera.noPicture')} />
      ) : (
        <LongList
          data={list.slice(first, first + MAX_IMAGE_PER_PAGE)}
          keyExtractor={({ mFileName }) => mFileName}
          refreshControl={
            <PullToRefresh refreshing={false} onRefresh={() => setRefreshes(refreshes + 1)} />
          }
          renderItem={({ item, index }) => (
            <MenuItem
              icon="image-area"
              text={pictureTitle(item.mFileName)}
              sub={`${item.mFileEndDate} ${item.mFileEndTime}`}
              right={<RightActionIcon />}
              onPress={() =>
                RootNavigator.navigate(KEY_NAME_PREVIEW_VIZO_IMAGE, {
                  deviceId: device.id,
                  day: wanted,
                  index: first + index,
                  listFileImage: list,
                })
              }
            />
          )}
        />
      )}
      {count > 1 ? (
        <View style={styles.pager}>
          {step('chevron-double-left', translate('camera.firstPage'), 0)}
          {step('chevron-left', translate('camera.previous'), current - 1)}
          <BarButton
            icon="view-grid-outline"
            label={translate('camera.choosePage')}
            onPress={() => sheet.current?.open()}
          />
          {step('chevron-right', translate('camera.next'), current + 1)}
          {step('chevron-double-right', translate('camera.lastPage'), count - 1)}
        </View>
      ) : null}
      <AppActionSheet
        ref={sheet}
        title={translate('selectTime')}
        options={Array.from({ length: count }, (_, index) => ({ text: spanOf(index) }))}
        onSelect={setPage}
      />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  top: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: space.l,
  },
  pager: {
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    paddingVertical: space.s,
    backgroundColor: palette.item,
  },
  gap: { width: 44 },
}));
