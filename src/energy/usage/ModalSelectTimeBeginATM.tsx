import { useState } from 'react';
import { View } from 'react-native';
import { formatDate } from '../../app/helpers/dates';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { houseNow } from '../../app/time';
import { ModalAction } from '../../components/ModalAction';
import { CalendarPickerModal } from '../../components/pickers/CalendarPickerModal';
import { startOfDay } from '../../components/pickers/month';
import { TextView } from '../../components/TextView';
import type { Span } from '../billingPeriod';
import { DayButtons, type Edge } from './DayButtons';

interface ModalSelectTimeBeginATMProps {
  isVisible: boolean;
  onCustomTimeSelected: (span: Span) => void;
  onHind: () => void;
}

const fromYesterday = (): Span => {
  const end = startOfDay(houseNow());
  return { start: new Date(end.getFullYear(), end.getMonth(), end.getDate() - 1), end };
};

/** Asks from which day to which later one. What was chosen last is offered again. */
export function ModalSelectTimeBeginATM(props: ModalSelectTimeBeginATMProps) {
  const { isVisible, onCustomTimeSelected, onHind } = props;
  const styles = useStyles();
  const [span, setSpan] = useState(fromYesterday);
  const [asked, setAsked] = useState<Edge>();
  const [isWrong, setWrong] = useState(false);

  const choose = (_: string, day: Date) => {
    const next = { ...span, [asked as Edge]: day };
    setWrong(next.start >= next.end);
    if (next.start < next.end) setSpan(next);
  };
  const cancel = () => {
    setWrong(false);
    onHind();
  };
  return (
    <>
      <ModalAction
        isVisible={isVisible}
        title={translate('selectTime')}
        yesText={translate('ok')}
        onYes={() => {
          onCustomTimeSelected(span);
          onHind();
        }}
        onHind={cancel}
      >
        <View style={styles.body}>
          {isWrong ? (
            <TextView role="alert" text={translate('energy.spanWrong')} style={styles.wrong} />
          ) : null}
          <View style={styles.row}>
            <DayButtons days={span} onPress={setAsked} />
          </View>
        </View>
      </ModalAction>
      <CalendarPickerModal
        isVisible={!!asked}
        setIsVisible={() => setAsked(undefined)}
        initialDate={asked && formatDate(span[asked], 'YYYY-MM-DD')}
        futureTime={false}
        onValueChange={choose}
      />
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  body: { gap: space.m, margin: space.l },
  wrong: { textAlign: 'center', color: palette.red },
  row: { flexDirection: 'row', gap: space.m },
}));
