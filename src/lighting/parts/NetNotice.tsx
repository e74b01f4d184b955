import type { ReactNode } from 'react';
import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { LoadingView } from '../../components/fetched/LoadingView';
import { TextView } from '../../components/TextView';
import type { Lamps } from '../useLampStates';

interface NetNoticeProps {
  lamps: Lamps;
  /** what there is to see once the network has answered, or has been silent for too long */
  children: ReactNode;
}

/** What stands before the lamps of a network: that they are asked, or that they do not answer. */
export function NetNotice({ lamps, children }: NetNoticeProps) {
  const styles = useStyles();
  if (lamps === 'asked')
    return (
      <View style={styles.middle}>
        <LoadingView />
        <TextView text={translate('fetchingData')} style={styles.text} />
      </View>
    );
  const problem =
    lamps === 'silent' ? 'DriverLed.connectFail' : lamps === 'lost' ? 'deviceDisconnected' : null;
  return (
    <>
      {problem ? (
        <TextView text={translate(problem)} role="alert" style={[styles.text, styles.problem]} />
      ) : null}
      {children}
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m },
  text: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
  problem: { color: palette.red, paddingHorizontal: space.l, paddingVertical: space.s },
}));
