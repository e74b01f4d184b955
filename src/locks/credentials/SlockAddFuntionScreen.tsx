import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { flashMessageShowSuccess, messageOf } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { Card } from '../../components/Card';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { LoadingView } from '../../components/LoadingView';
import { NotifyBanner } from '../../components/NotifyBanner';
import { Week } from '../../components/pickers/Week';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextInputView } from '../../components/TextInputView';
import { TextView } from '../../components/TextView';
import { maySet } from '../../device/maySet';
import { LIFETIME_CYCLIC_RIVOLOCK, LIFETIME_INTERVAL_RIVOLOCK, type Lifetime } from '../constants';
import { DateTimeButtonTTlock, TimeButtonTTlock } from '../parts/TimeButtons';
import { addCredential, handOutCode } from './changes';
import { CARD, FINGERPRINT, ONE_TIME, PASSWORD } from './credential';
import { type CredentialForm, emptyForm, NAME_LENGTH, PASSWORD_LENGTH, readForm } from './form';

type FormRoute = DeviceRoute<{ type: number; typeTimeFunction: Lifetime }>;

/** Lets somebody open the maker's lock: with a password, a card, a finger or a one-time code. */
export const SlockAddFuntionScreen = ({ route }: FormRoute) => {
  const { type, typeTimeFunction } = route.params;
  return (
    <IfDevice route={route}>
      {(lock) => <Form lock={lock} method={type} lifetime={typeTimeFunction} />}
    </IfDevice>
  );
};

const titles: Record<number, TextKey> = {
  [PASSWORD]: 'slock.addPsw',
  [CARD]: 'slock.addNfc',
  [FINGERPRINT]: 'slock.addFingerprint',
  [ONE_TIME]: 'slock.addOneTime',
};
/** what there is to do at the lock meanwhile */
const guides: Record<number, TextKey> = {
  [PASSWORD]: 'RIVOLock.plsWaitSavePsw',
  [CARD]: 'slock.contentGuideNfc',
  [FINGERPRINT]: 'slock.contentGuideFingerprint',
  [ONE_TIME]: 'RIVOLock.plsWaitSavePsw',
};

interface FormProps {
  lock: DeviceRecord;
  method: number;
  lifetime: Lifetime;
}

function Form({ lock, method, lifetime }: FormProps) {
  const styles = useStyles();
  const [form, setForm] = useState(() => emptyForm(method, lifetime));
  const [error, setError] = useState('');
  const [isWaiting, setWaiting] = useState(false);
  const [code, setCode] = useState('');
  const change = (fields: Partial<CredentialForm>) => {
    setForm((now) => ({ ...now, ...fields }));
    setError('');
  };
  const title = translate(titles[method] ?? 'slock.addPsw');

  const submit = async () => {
    const period = readForm(form);
    if (typeof period === 'string') return setError(translate(period));
    if (!maySet(lock)) return;
    const name = form.name.trim();
    setError('');
    setWaiting(true);
    try {
      if (method === ONE_TIME) setCode(await handOutCode(lock, name));
      else {
        await addCredential(lock, { method, name, digits: form.digits, period });
        flashMessageShowSuccess(translate('slock.added', { name }));
        RootNavigator.goBack();
      }
    } catch (failure) {
      setError(messageOf(failure));
    }
    setWaiting(false);
  };

  if (code) return <Code title={title} name={form.name} code={code} />;
  if (isWaiting)
    return (
      <ScreenFrame title={title}>
        <View style={styles.page}>
          <LoadingView />
          <NotifyBanner
            icon="alert-octagon-outline"
            text={translate(guides[method] ?? 'RIVOLock.plsWaitSavePsw')}
          />
        </View>
      </ScreenFrame>
    );
  return (
    <ScreenFrame title={title} action={{ text: translate('add'), onPress: submit }}>
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <Card style={styles.card}>
          <TextInputView
            label={translate('slock.nameOfPerson')}
            value={form.name}
            maxLength={NAME_LENGTH}
            onChangeText={(name) => change({ name })}
          />
          {method === PASSWORD ? (
            <TextInputView
              label={translate('slock.sixDigits')}
              placeholder=""
              value={form.digits}
              inputMode="numeric"
              maxLength={PASSWORD_LENGTH}
              onChangeText={(text) => change({ digits: text.replace(/\D/g, '') })}
              style={styles.digits}
            />
          ) : null}
        </Card>
        {lifetime === LIFETIME_INTERVAL_RIVOLOCK ? (
          <Card style={styles.times}>
            <DateTimeButtonTTlock
              title={translate('RIVOLock.timeStart')}
              value={form.start}
              onChange={(start) => change({ start })}
            />
            <DateTimeButtonTTlock
              title={translate('RIVOLock.timeEnd')}
              value={form.end}
              onChange={(end) => change({ end })}
            />
          </Card>
        ) : null}
        {lifetime === LIFETIME_CYCLIC_RIVOLOCK ? <Cycle form={form} change={change} /> : null}
        {error ? <TextView text={error} role="alert" style={styles.error} /> : null}
      </ScrollView>
    </ScreenFrame>
  );
}

interface CycleProps {
  form: CredentialForm;
  change: (fields: Partial<CredentialForm>) => void;
}

/** Certain hours on certain days of the week, for some time. */
function Cycle({ form, change }: CycleProps) {
  const styles = useStyles();
  return (
    <Card style={styles.times}>
      <DateTimeButtonTTlock
        isDay
        title={translate('RIVOLock.dayStart')}
        value={form.start}
        onChange={(start) => change({ start })}
      />
      <DateTimeButtonTTlock
        isDay
        title={translate('RIVOLock.dayEnd')}
        value={form.end}
        onChange={(end) => change({ end })}
      />
      <View style={styles.days}>
        <TextView text={translate('RIVOLock.cyclicIn')} />
        <Week value={form.days} onValueChange={(days) => change({ days })} />
      </View>
      <TimeButtonTTlock
        title={translate('RIVOLock.hoursStart')}
        value={form.dailyStart}
        onChange={(dailyStart) => change({ dailyStart })}
      />
      <TimeButtonTTlock
        title={translate('RIVOLock.hoursEnd')}
        value={form.dailyEnd}
        onChange={(dailyEnd) => change({ dailyEnd })}
      />
    </Card>
  );
}

/** The digits of a one-time code, to be told to whoever it is for. */
function Code({ title, name, code }: { title: string; name: string; code: string }) {
  const styles = useStyles();
  return (
    <ScreenFrame title={title} action={{ text: translate('done'), onPress: RootNavigator.goBack }}>
      <View style={styles.page}>
        <TextView text={translate('slock.codeFor', { name })} style={styles.caption} />
        <TextView text={code} selectable style={styles.code} />
        <TextView text={translate('slock.codeHint')} style={styles.caption} />
      </View>
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { flexGrow: 1, padding: space.l, gap: space.l },
  card: { alignItems: 'stretch', padding: space.l, gap: space.s, borderRadius: radius.l },
  times: { alignItems: 'stretch', paddingVertical: space.s, borderRadius: radius.l },
  days: { gap: space.s, paddingHorizontal: space.l, paddingVertical: space.s },
  digits: { letterSpacing: 8, fontSize: fontSize.title, fontVariant: ['tabular-nums'] },
  caption: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
  error: { textAlign: 'center', fontSize: fontSize.body, color: palette.red },
  code: {
    textAlign: 'center',
    letterSpacing: 6,
    fontSize: fontSize.display,
    fontWeight: fontWeight.bold,
    fontVariant: ['tabular-nums'],
  },
}));
