import { TextInput, type TextInputProps } from 'react-native';
import { size } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { fontSize } from '../../app/theme/tokens';

/** A plain text field in the theme's colours. */
export function InputText({ style, ...props }: TextInputProps) {
  const palette = useTheme();
  return (
    <TextInput
      allowFontScaling={false}
      placeholderTextColor={palette.textHind}
      {...props}
      style={[
        {
          outlineColor: palette.main,
          backgroundColor: palette.item,
          color: palette.text,
          fontSize: size(fontSize.body),
        },
        style,
      ]}
    />
  );
}
