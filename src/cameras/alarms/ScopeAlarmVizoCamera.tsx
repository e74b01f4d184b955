import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { confirm } from '../../app/alert';
import { flashMessageShowSuccess } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { FetchedView } from '../../components/FetchedView';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { useCameraSetting } from '../detail/useCameraSetting';
import { getCameraByDevice, keyOf } from '../info';
import { CameraLiveView } from '../views/CameraLiveView';

const COLUMNS = 8;
const ROWS = 6;
const SHAPE = 16 / 9;

/** The part of its picture in which a camera watches. */
export const ScopeAlarmVizoCamera = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Region device={device} />}</IfDevice>
);

function Region({ device }: { device: DeviceRecord }) {
  const palette = useTheme();
  const styles = useStyles();
  const told = useCameraSetting(device, 'alarmRegion');
  const { value: kept, isSaving, save } = told;
  const [edited, setEdited] = useState<boolean[]>();
  const region = edited ?? kept;

  const restore = async () => {
    const isWanted = await confirm({
      title: translate('notify'),
      message: translate('camera.scope.messageConfirm'),
      ok: translate('ok'),
      cancel: translate('cancel'),
    });
    if (isWanted) setEdited(undefined);
  };
  const submit = async () => {
    if (!region || !(await save(region))) return;
    setEdited(undefined);
    flashMessageShowSuccess(translate('camera.scope.saveOke'));
  };
  return (
    <ScreenFrame title={translate('camera.scope.title')}>
      <View style={styles.picture}>
        <CameraLiveView camera={keyOf(getCameraByDevice(device) ?? {})} />
        {region ? <Cells region={region} onChange={setEdited} /> : null}
      </View>
      <FetchedView of={told} isPart>
        {() => <TextView text={translate('camera.scope.hint')} style={styles.hint} />}
      </FetchedView>
      <View style={styles.buttons}>
        <AppButton
          text={translate('camera.scope.restore')}
          disabled={!edited}
          onPress={restore}
          style={[styles.button, edited && { backgroundColor: palette.btnOrange }]}
        />
        <AppButton
          text={translate('save')}
          disabled={!region}
          loading={isSaving}
          onPress={submit}
          style={styles.button}
        />
      </View>
    </ScreenFrame>
  );
}

interface CellsProps {
  region: readonly boolean[];
  onChange: (region: boolean[]) => void;
}

/** A tap changes one cell, a finger that moves makes all cells on its way like the first. */
function Cells({ region, onChange }: CellsProps) {
  const styles = useStyles();
  const { width } = useWindowDimensions();
  const side = { width: width / COLUMNS, height: width / SHAPE / ROWS };
  const [painted, setPainted] = useState(false);
  const cellAt = ({ x, y }: { x: number; y: number }) =>
    Math.min(Math.max(Math.floor(y / side.height), 0), ROWS - 1) * COLUMNS +
    Math.min(Math.max(Math.floor(x / side.width), 0), COLUMNS - 1);
  const put = (cell: number, isWatched: boolean) => {
    if (region[cell] !== isWatched)
      onChange(region.map((known, place) => (place === cell ? isWatched : known)));
  };
  const pan = Gesture.Pan()
    .runOnJS(true)
    .onStart((event) => {
      const first = cellAt(event);
      setPainted(!region[first]);
      put(first, !region[first]);
    })
    .onUpdate((event) => put(cellAt(event), painted));
  return (
    <GestureDetector gesture={pan}>
      <View style={styles.cells}>
        {region.map((isWatched, cell) => (
          <Touch
            // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
            key={cell}
            role="checkbox"
            aria-checked={isWatched}
            aria-label={translate('camera.scope.cell', {
              row: Math.floor(cell / COLUMNS) + 1,
              column: (cell % COLUMNS) + 1,
            })}
            onPress={() => put(cell, !isWatched)}
            style={[styles.cell, side, isWatched && styles.watched]}
          />
        ))}
      </View>
    </GestureDetector>
  );
}

const useStyles = makeStyles((palette) => ({
  picture: { width: '100%', aspectRatio: SHAPE },
  cells: { ...StyleSheet.absoluteFill, flexDirection: 'row', flexWrap: 'wrap' },
  cell: { borderWidth: 0.5, borderColor: 'rgba(255, 255, 255, 0.6)' },
  watched: { backgroundColor: 'rgba(18, 116, 63, 0.45)' },
  hint: {
    padding: space.l,
    textAlign: 'center',
    fontSize: fontSize.small,
    color: palette.textSubTitle,
  },
  buttons: { flexDirection: 'row', gap: space.m, paddingHorizontal: space.l },
  button: { flex: 1 },
}));
