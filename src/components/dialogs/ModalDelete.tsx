import { memo } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { ModalYesNo } from './ModalYesNo';

interface ModalDeleteProps {
  isVisible: boolean;
  title?: string;
  message?: string;
  /** names the device in the question, whatever `message` says */
  deviceName?: string;
  /** It is being done: the question stays, and nobody can answer it twice. */
  isLoading?: boolean;
  onHind?: () => void;
  onDelete?: () => void;
  textStyle?: StyleProp<TextStyle>;
}

export const ModalDelete = memo((props: ModalDeleteProps) => {
  const { isVisible, title, message, deviceName, onHind, onDelete, textStyle } = props;
  return (
    <ModalYesNo
      isVisible={isVisible}
      title={title}
      message={
        deviceName
          ? translate('warningDeleteDeviceWithName', { deviceName })
          : message || translate('warningDeleteDevice')
      }
      messageStyle={textStyle}
      yesText={translate('delete')}
      color={useTheme().btnRed}
      isLoading={props.isLoading}
      onYes={onDelete}
      onHind={onHind}
    />
  );
});
