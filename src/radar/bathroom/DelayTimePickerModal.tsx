import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { padNumber } from '../../app/helpers/values';
import { translate } from '../../app/texts/translate';
import { fontSize, space } from '../../app/theme/tokens';
import { ModalAction } from '../../components/ModalAction';
import { ListDialog } from '../../components/pickers/ListDialog';
import { WheelPicker } from '../../components/pickers/WheelPicker';
import { TextView } from '../../components/TextView';

const numbers = Array.from({ length: 60 }, (_, index) => padNumber(index));
/** points of a drag for one step; thrown, a wheel turns on by a step for each 1000 points a second */
const STEP = 40;

const columns = [
  { size: 60, name: 'minute', title: 'selectMinute' },
  { size: 1, name: 'second', title: 'selectSecond' },
] as const;
type Column = (typeof columns)[number];

interface DelayTimePickerModalProps {
  isVisible: boolean;
  onHind: () => void;
  title: string;
  /** seconds to begin with */
  value: number;
  onSave: (seconds: number) => void;
}

/** Asks for a length of time of less than an hour. A tap on a number opens the list of all. */
export function DelayTimePickerModal(props: DelayTimePickerModalProps) {
  const { isVisible, onHind, title, value, onSave } = props;
  const [seconds, setSeconds] = useState(value);
  const [listed, setListed] = useState<Column>();
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) setSeconds(value);
  }
  const partOf = ({ size }: Column) => Math.floor(seconds / size) % 60;
  const change = (column: Column, part: number) =>
    setSeconds(seconds + (part - partOf(column)) * column.size);
  return (
    <>
      <ModalAction
        isVisible={isVisible}
        title={title}
        yesText={translate('save')}
        onYes={() => {
          onSave(seconds);
          onHind();
        }}
        onHind={onHind}
      >
        <View style={styles.row}>
          {columns.map((column) => (
            <View key={column.name} style={styles.column}>
              <WheelPicker
                isEndless
                throwing={[1000 / STEP, 10]}
                itemHeight={STEP}
                dataSource={numbers}
                selectedIndex={partOf(column)}
                onValueChange={(_, part) => change(column, part)}
                onPress={() => setListed(column)}
                aria-label={translate(column.name)}
              />
              <TextView text={translate(column.name)} style={styles.name} />
            </View>
          ))}
        </View>
      </ModalAction>
      <ListDialog
        isVisible={!!listed}
        title={listed ? translate(listed.title) : ''}
        entries={numbers}
        selected={listed ? padNumber(partOf(listed)) : ''}
        onSelect={(entry) => listed && change(listed, Number(entry))}
        onClose={() => setListed(undefined)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: space.xl, marginTop: space.l },
  column: { alignItems: 'center', gap: space.xs },
  name: { fontSize: fontSize.small },
});
