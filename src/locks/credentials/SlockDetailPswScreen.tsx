import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { Card } from '../../components/Card';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { Week } from '../../components/pickers/Week';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import {
  LIFETIME_CYCLIC_RIVOLOCK,
  LIFETIME_INTERVAL_RIVOLOCK,
  LIFETIME_PERMANENT_RIVOLOCK,
} from '../constants';
import { mayRemove } from './CredentialList';
import { removeCredential } from './changes';
import { digitsOf, isUsed, methodOf, ONE_TIME, type UnlockCredential } from './credential';
import { daysOfFlags, daysText, hoursText, momentText, type Period, periodOf } from './period';

/** All that is known of one credential. */
export const SlockDetailPswScreen = ({ route }: DeviceRoute<{ credential: UnlockCredential }>) => (
  <IfDevice route={route}>
    {(lock) => <Detail lock={lock} credential={route.params.credential} />}
  </IfDevice>
);

const lifetimeNames: Record<number, TextKey> = {
  [LIFETIME_PERMANENT_RIVOLOCK]: 'forever',
  [LIFETIME_CYCLIC_RIVOLOCK]: 'slock.cyclic',
  [LIFETIME_INTERVAL_RIVOLOCK]: 'slock.interval',
};

function Detail({ lock, credential }: { lock: DeviceRecord; credential: UnlockCredential }) {
  const styles = useStyles();
  const [isBusy, setBusy] = useState(false);
  const { name, unlock_method, timecreate, timeupdate } = credential;
  const isOnce = Number(unlock_method) === ONE_TIME;
  const period = periodOf(credential);
  const lifetime = period && lifetimeNames[period.lifetime];
  const digits = digitsOf(lock, credential);
  const remove = async () => {
    if (!(await mayRemove(lock, credential))) return;
    setBusy(true);
    await removeCredential(lock, credential).then(RootNavigator.goBack, flashMessageShowError);
    setBusy(false);
  };
  return (
    <ScreenFrame title={translate(methodOf(unlock_method)?.text ?? 'unknown')}>
      <ScrollView contentContainerStyle={styles.page}>
        <Card style={styles.card}>
          <ItemMenuViewPsw title="name" value={name} />
          <ItemMenuViewPsw
            title="RIVOLock.type"
            value={isOnce ? translate('slock.pswOnce') : lifetime && translate(lifetime)}
          />
          {digits ? <ItemMenuViewPsw title="RIVOLock.passcode" value={digits} /> : null}
          {isOnce ? (
            <ItemMenuViewPsw
              title="status"
              value={translate(isUsed(credential) ? 'RIVOLock.used' : 'RIVOLock.active')}
            />
          ) : null}
          {period && !isOnce ? <Times period={period} /> : null}
          <ItemMenuViewPsw title="slock.timeCreate" value={isOnce ? timeupdate : timecreate} />
        </Card>
        <AppButton
          text={translate('delete')}
          loading={isBusy}
          onPress={remove}
          style={styles.remove}
        />
      </ScrollView>
    </ScreenFrame>
  );
}

function Times({ period }: { period: Period }) {
  if (period.lifetime === LIFETIME_PERMANENT_RIVOLOCK) return null;
  if (period.lifetime === LIFETIME_INTERVAL_RIVOLOCK)
    return (
      <>
        <ItemMenuViewPsw title="RIVOLock.dayStart" value={momentText(period.start)} />
        <ItemMenuViewPsw title="RIVOLock.dayEnd" value={momentText(period.end)} />
      </>
    );
  return (
    <>
      <ItemMenuViewPsw title="RIVOLock.date" dow={period.dow} />
      <ItemMenuViewPsw title="RIVOLock.timeExp" value={hoursText(period)} />
      <ItemMenuViewPsw title="RIVOLock.dayExp" value={daysText(period)} />
    </>
  );
}

interface ItemProps {
  title: TextKey;
  value?: string;
  /** seven flags, Monday first, in place of a text */
  dow?: number[];
}

/** A fact about a credential. */
function ItemMenuViewPsw({ title, value, dow }: ItemProps) {
  const styles = useStyles();
  return (
    <View style={[styles.item, dow && styles.wide]}>
      <TextView text={translate(title)} style={styles.title} />
      {dow ? (
        <Week value={daysOfFlags(dow)} />
      ) : (
        <TextView text={value || '--'} selectable style={styles.value} />
      )}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, gap: space.l },
  card: { alignItems: 'stretch', paddingHorizontal: space.l, borderRadius: radius.l },
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.m,
    minHeight: 52,
    paddingVertical: space.s,
  },
  wide: { flexDirection: 'column', alignItems: 'flex-start' },
  title: { fontSize: fontSize.body, color: palette.textSubTitle },
  value: { flexShrink: 1, textAlign: 'right', fontSize: fontSize.body },
  remove: { backgroundColor: palette.btnRed },
}));
