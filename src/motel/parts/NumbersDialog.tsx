import { useState } from 'react';
import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { ModalAction } from '../../components/dialogs/ModalAction';
import { TextView } from '../../components/TextView';
import { formatAmout, groupDigits, readTyped } from '../money';
import { InputField } from './InputField';

export interface NumbersQuestion {
  title: string;
  fields: readonly { label: string; value?: number; isMoney?: boolean }[];
  /** takes the numbers, or says what is wrong with them */
  onConfirm: (numbers: number[]) => string | undefined;
}

interface NumbersDialogProps {
  question: NumbersQuestion | undefined;
  onClose: () => void;
}

/** A number as the bill shows it. */
const shown = ({ value, isMoney }: NumbersQuestion['fields'][number]) =>
  formatAmout(value, { decimals: isMoney || Number.isInteger(value) ? 0 : 2 });

/** Asks for a few numbers of a bill. */
export function NumbersDialog({ question, onClose }: NumbersDialogProps) {
  const palette = useTheme();
  const [texts, setTexts] = useState<string[]>([]);
  const [fault, setFault] = useState('');
  const [asked, setAsked] = useState(question);
  if (question !== asked) {
    setAsked(question);
    if (question) setTexts(question.fields.map(shown));
    setFault('');
  }
  const fields = question?.fields ?? [];
  const confirm = () => {
    const numbers = fields.map((field, index) => {
      const text = texts[index] ?? '';
      // It may have more decimals than it shows.
      return text === shown(field) ? (field.value ?? Number.NaN) : readTyped(text);
    });
    const isWhole = numbers.every((number) => number >= 0 && Number.isFinite(number));
    const wrong = isWhole ? question?.onConfirm(numbers) : translate('motel.emptyPrice');
    if (wrong) setFault(wrong);
    else onClose();
  };
  return (
    <ModalAction
      isVisible={!!question}
      title={question?.title}
      yesText={translate('done')}
      onYes={confirm}
      onHind={onClose}
    >
      <View style={{ marginTop: space.l, marginHorizontal: space.l }}>
        {fields.map(({ label, isMoney }, index) => (
          <InputField
            key={label}
            label={label}
            value={texts[index] ?? ''}
            onChangeText={(text) =>
              setTexts(
                texts.map((other, at) =>
                  at === index ? (isMoney ? groupDigits(text) || '0' : text) : other,
                ),
              )
            }
            keyboardType="numeric"
          />
        ))}
        {fault ? <TextView text={fault} role="alert" style={{ color: palette.red }} /> : null}
      </View>
    </ModalAction>
  );
}
