import { View } from 'react-native';
import { makeStyles } from '../app/theme/theme';
import { fontWeight } from '../app/theme/tokens';
import { TextView } from './TextView';

/** Stands for a country in a list; its two letters look the same on every phone. */
export function CountryFlag({ code }: { code: string }) {
  const styles = useStyles();
  return (
    <View aria-hidden style={styles.flag}>
      <TextView text={code} style={styles.letters} />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  flag: {
    width: 30,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 4,
    backgroundColor: palette.itemSelected,
  },
  letters: { fontSize: 11, fontWeight: fontWeight.bold, color: palette.text },
}));
