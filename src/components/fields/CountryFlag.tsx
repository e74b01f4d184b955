import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { SvgXml } from 'react-native-svg';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight } from '../../app/theme/tokens';
import { TextView } from '../TextView';

/** Drawings by country code. They are many, so the first flag that shows brings them all. */
let flags: Partial<Record<string, string>> | undefined;
const load = async () => {
  flags ??= await import('country-flag-icons/string/3x2');
};

/** The flag of a country; its two letters where there is none. */
export function CountryFlag({ code }: { code: string }) {
  const styles = useStyles();
  const [isLoaded, setLoaded] = useState(!!flags);
  useEffect(() => {
    if (!isLoaded)
      load().then(
        () => setLoaded(true),
        () => {},
      );
  }, [isLoaded]);
  const flag = flags?.[code];
  return (
    <View aria-hidden style={styles.flag}>
      {flag ? (
        <SvgXml xml={flag} width={30} height={20} preserveAspectRatio="xMidYMid slice" />
      ) : (
        <TextView text={code} style={styles.letters} />
      )}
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
    overflow: 'hidden',
    backgroundColor: palette.itemSelected,
    // Some flags are white at their edge.
    boxShadow: `0px 0px 0px 1px ${palette.border}`,
  },
  letters: { fontSize: fontSize.badge, fontWeight: fontWeight.bold, color: palette.text },
}));
