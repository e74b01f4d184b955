import { memo } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { TextView } from '../TextView';
import { ModalAction, type ModalActionPropsType } from './ModalAction';

interface ModalYesNoProps extends ModalActionPropsType {
  message?: string;
  messageStyle?: StyleProp<TextStyle>;
}

export const ModalYesNo = memo(({ message, messageStyle, ...props }: ModalYesNoProps) => {
  const styles = useStyles();
  return (
    <ModalAction {...props}>
      {message ? <TextView text={message} style={[styles.message, messageStyle]} /> : null}
    </ModalAction>
  );
});

const useStyles = makeStyles((palette) => ({
  message: {
    marginTop: space.s,
    marginHorizontal: space.l,
    fontSize: fontSize.body,
    lineHeight: 22,
    textAlign: 'center',
    color: palette.textSubTitle,
  },
}));
