import { memo } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { fontSize, space } from '../app/theme/tokens';
import { ModalAction, type ModalActionPropsType } from './ModalAction';
import { TextView } from './TextView';

interface ModalYesNoProps extends ModalActionPropsType {
  message?: string;
  messageStyle?: StyleProp<TextStyle>;
}

export const ModalYesNo = memo(({ message, messageStyle, ...props }: ModalYesNoProps) => (
  <ModalAction {...props}>
    <TextView text={message} style={[messageText, messageStyle]} />
  </ModalAction>
));

const messageText: TextStyle = {
  marginTop: space.m,
  marginHorizontal: space.l,
  fontSize: fontSize.body,
  lineHeight: 22,
  textAlign: 'center',
};
