import { View } from 'react-native';
import { translate } from '../../../app/texts/translate';
import { makeStyles } from '../../../app/theme/theme';
import { radius, space } from '../../../app/theme/tokens';
import { Card } from '../../../components/rows/Card';
import { ChoiceRow } from '../../../components/rows/ChoiceRow';
import { TextView } from '../../../components/TextView';
import { HourButtonTTlock } from './HourButton';
import { type CyclicChoice, cyclicTypes } from './passcodeTypes';

interface PasscodeTypeProps {
  value: CyclicChoice;
  onChange: (choice: CyclicChoice) => void;
}

/** The days and hours of a code that the lock cloud makes. */
export function PasscodeTypeTTlock({ value, onChange }: PasscodeTypeProps) {
  const styles = useStyles();
  return (
    <>
      <Card style={styles.card}>
        <HourButtonTTlock
          title={translate('RIVOLock.hoursStart')}
          value={value.startHour}
          onChange={(startHour) => onChange({ ...value, startHour })}
        />
        <HourButtonTTlock
          title={translate('RIVOLock.hoursEnd')}
          value={value.endHour}
          onChange={(endHour) => onChange({ ...value, endHour })}
        />
      </Card>
      <Card style={styles.card}>
        <TextView text={translate('RIVOLock.repeats')} role="heading" style={styles.title} />
        <View role="radiogroup">
          {cyclicTypes.map(({ parameter, type }) => (
            <ChoiceRow
              key={parameter}
              role="radio"
              isChosen={parameter === value.type}
              text={translate(type)}
              onPress={() => onChange({ ...value, type: parameter })}
            />
          ))}
        </View>
      </Card>
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  card: { alignItems: 'stretch', paddingVertical: space.s, borderRadius: radius.l },
  title: { marginHorizontal: space.l, marginVertical: space.s, color: palette.textSubTitle },
}));
