import { useState } from 'react';
import { View, type ViewStyle } from 'react-native';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../IconView';
import { Touch } from '../Touch';
import { TextInputView, type TextInputViewProps } from './TextInputView';

export interface PasswordTextInputViewPropsType extends TextInputViewProps {
  isPassword?: boolean;
  /** decides alone whether it is a password, when it is given */
  secureTextEntry?: boolean;
  hidePasswordIcon?: boolean;
  passwordIconSize?: number;
  passwordIconColor?: string;
  /** takes the place of showing and hiding; it is told what the eye would have changed to */
  onPasswordIconPress?: (isHidden: boolean) => void;
  /** names of the Ionicons */
  leftIcon?: string;
  /** a mere picture, shown where no eye is */
  rightIcon?: string;
}

/** An outlined field with its label above it, for passwords and for what needs an icon. */
export function PasswordTextInputView(props: PasswordTextInputViewPropsType) {
  const { isPassword, hidePasswordIcon, passwordIconSize, passwordIconColor, ...others } = props;
  const { onPasswordIconPress, leftIcon, rightIcon, secureTextEntry, style, ...rest } = others;
  const palette = useTheme();
  const isSecret = secureTextEntry ?? !!isPassword;
  const [isHidden, setHidden] = useState(isSecret);
  const hasEye = isSecret && !hidePasswordIcon;
  const color = rest.mainColor || palette.main;
  return (
    <View>
      <TextInputView
        {...rest}
        secureTextEntry={isSecret && isHidden}
        style={[
          !!leftIcon && { paddingLeft: TOUCH },
          (hasEye || !!rightIcon) && { paddingRight: TOUCH },
          style,
        ]}
      />
      {leftIcon ? (
        <View style={[place, { left: 0 }]} pointerEvents="none">
          <IconView
            ionIcon
            icon={leftIcon}
            iconSize={20}
            iconColor={color}
            iconStyle={{ margin: 0 }}
          />
        </View>
      ) : null}
      {hasEye ? (
        <Touch
          aria-label={translate(isHidden ? 'password.show' : 'password.hide')}
          onPress={() =>
            onPasswordIconPress ? onPasswordIconPress(!isHidden) : setHidden(!isHidden)
          }
          style={[place, { right: 0 }]}
        >
          <IconView
            ionIcon
            icon={isHidden ? 'eye-off' : 'eye'}
            iconSize={passwordIconSize ?? 20}
            iconColor={passwordIconColor ?? color}
            iconStyle={{ margin: 0 }}
          />
        </Touch>
      ) : rightIcon ? (
        <View style={[place, { right: 0 }]} pointerEvents="none">
          <IconView
            ionIcon
            icon={rightIcon}
            iconSize={20}
            iconColor={color}
            iconStyle={{ margin: 0 }}
          />
        </View>
      ) : null}
    </View>
  );
}

/** Over an end of the field, which keeps a gap of `space.m` below itself. */
const place: ViewStyle = {
  position: 'absolute',
  bottom: space.m,
  width: TOUCH,
  height: 48,
  alignItems: 'center',
  justifyContent: 'center',
};
