import { useState } from 'react';
import { View } from 'react-native';
import { DialogCustom } from '../../src/app/alert';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
  ToastJS,
} from '../../src/app/flash';
import { translate } from '../../src/app/texts/translate';
import { AppButton } from '../../src/components/AppButton';
import { ModalAction } from '../../src/components/ModalAction';
import { ModalDelete } from '../../src/components/ModalDelete';
import { ModalTextInput } from '../../src/components/ModalTextInput';
import { ModalYesNo } from '../../src/components/ModalYesNo';
import { TextView } from '../../src/components/TextView';
import { Case } from '../Case';

export default function Messages() {
  const [open, setOpen] = useState('');
  const close = () => setOpen('');
  const three = () =>
    DialogCustom.dialogWith3Btn(
      'Open the door?',
      'Nobody is at home.',
      close,
      close,
      'Half',
      'Whole',
    );
  return (
    <>
      <Case title="Banners and toasts">
        <View style={{ gap: 8 }}>
          <AppButton text="Success" onPress={() => flashMessageShowSuccess('The room is saved.')} />
          <AppButton
            text="Warning"
            onPress={() => flashMessageShowWarning('Choose at least one device.')}
          />
          <AppButton
            text="Error"
            onPress={() => flashMessageShowError(translate('deviceOffLine'))}
          />
          <AppButton text="Toast" onPress={ToastJS.updateSuccess} />
        </View>
      </Case>
      <Case title="DialogCustom">
        <View style={{ gap: 8 }}>
          <AppButton
            text="One button"
            onPress={() => DialogCustom.SimpleDialog('Saved', 'All devices know the new password.')}
          />
          <AppButton
            text="Two buttons"
            onPress={() =>
              DialogCustom.dialogFunctionOk(translate('dontSave'), translate('notSaveText'), close)
            }
          />
          <AppButton text="Three buttons" onPress={three} />
        </View>
      </Case>
      <Case title="ModalYesNo, ModalDelete, ModalTextInput, ModalAction">
        <View style={{ gap: 8 }}>
          <AppButton text="Yes or no" onPress={() => setOpen('yes')} />
          <AppButton text="Delete" onPress={() => setOpen('delete')} />
          <AppButton text="One line of text" onPress={() => setOpen('text')} />
          <AppButton text="Busy" onPress={() => setOpen('busy')} />
        </View>
      </Case>
      <ModalYesNo
        isVisible={open === 'yes'}
        title="Restart the gateway"
        message="All devices behind it are offline for a minute."
        yesText="Restart"
        onYes={() => {
          flashMessageShowSuccess('It restarts.');
          close();
        }}
        onHind={close}
      />
      <ModalAction
        isVisible={open === 'busy'}
        title="Add the device"
        isLoading
        yesText="Adding"
        leftButton
        textLeftButton="Read the instructions"
        onHind={close}
      >
        <TextView text="Hold its button for five seconds." style={{ margin: 16 }} />
      </ModalAction>
      <ModalTextInput
        isVisible={open === 'text'}
        title="Rename the room"
        inputLabel="Name"
        text="Kitchen"
        errMessage="Another room has this name."
        yesText="Save"
        onSubmit={(text) => flashMessageShowError(`“${text}” is taken.`)}
        keepTextAfterSubmit
        onHind={close}
      />
      <ModalDelete
        isVisible={open === 'delete'}
        title={translate('confirmDelete')}
        deviceName="Kitchen lamp"
        onDelete={close}
        onHind={close}
      />
    </>
  );
}
