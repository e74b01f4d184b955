import { useTheme } from '../../app/theme/theme';
import { TextButton } from '../../components/buttons/TextButton';

interface CheckBoxProps {
  text: string;
  isChecked: boolean;
  onChange: (isChecked: boolean) => void;
}

export function CheckBox({ text, isChecked, onChange }: CheckBoxProps) {
  const palette = useTheme();
  return (
    <TextButton
      role="checkbox"
      aria-checked={isChecked}
      text={text}
      icon={isChecked ? 'checkbox-marked-circle' : 'checkbox-blank-circle-outline'}
      iconColor={isChecked ? palette.main : undefined}
      onPress={() => onChange(!isChecked)}
      style={{ flexShrink: 1 }}
    />
  );
}
