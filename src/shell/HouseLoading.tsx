import { useEffect, useState } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { settings } from '../app/settings';
import { useAppDispatch, useAppSelector } from '../app/store';
import { translate } from '../app/texts/translate';
import { makeStyles } from '../app/theme/theme';
import { fontSize, space } from '../app/theme/tokens';
import { Layer } from '../components/dialogs/Layer';
import { TextView } from '../components/TextView';
import { fetchDone } from '../device/slices/room';

/** ms; a quick answer must not make the screen flicker */
const PATIENCE = 300;

const website = settings.links.company.replace(/^https?:\/\/|\/$/g, '');

/** Covers the screen while a house is fetched of which not even the rooms are known. A tap ends the waiting. */
export function HouseLoading() {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const isLoading = useAppSelector(
    ({ house, room }) => !!house.house && room.isFetch && room.room?.length === 0,
  );
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    if (!isLoading) return setShown(false);
    const timer = setTimeout(() => setShown(true), PATIENCE);
    return () => clearTimeout(timer);
  }, [isLoading]);
  return (
    <Layer
      isVisible={isShown}
      onClose={() => dispatch(fetchDone())}
      label={translate('loading')}
      veil="rgba(0, 0, 0, 0.6)"
    >
      {() => (
        <View style={styles.frame}>
          <ActivityIndicator size="large" color={styles.text.color} />
          <TextView text={website} style={styles.text} />
        </View>
      )}
    </Layer>
  );
}

const useStyles = makeStyles((palette) => ({
  frame: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.l,
    pointerEvents: 'none',
  },
  text: { color: palette.white, fontSize: fontSize.body },
}));
