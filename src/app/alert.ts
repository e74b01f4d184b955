import { translate } from './texts/translate';

/** Questions to the person that any module may ask. The dialog host draws them, one after the other. */
export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}
export interface AlertRequest {
  title: string;
  message?: string;
  buttons: AlertButton[];
  /** a tap outside or the back key closes it without a choice; true when left out */
  cancelable?: boolean;
  onDismiss?: () => void;
}

type Host = (request: AlertRequest) => void;
let host: Host | undefined;
const waiting: AlertRequest[] = [];

export function showAlert(request: AlertRequest) {
  if (host) host(request);
  else waiting.push(request);
}

export function setAlertHost(next: Host | undefined) {
  host = next;
  if (host) for (const request of waiting.splice(0)) host(request);
}

/** Asks and waits: true for the second button, false for the first or for closing the question. */
export const confirm = (question: {
  title: string;
  message?: string;
  ok: string;
  cancel: string;
  destructive?: boolean;
}) =>
  new Promise<boolean>((answer) =>
    showAlert({
      title: question.title,
      message: question.message,
      buttons: [
        { text: question.cancel, style: 'cancel', onPress: () => answer(false) },
        {
          text: question.ok,
          style: question.destructive ? 'destructive' : 'default',
          onPress: () => answer(true),
        },
      ],
      onDismiss: () => answer(false),
    }),
  );

const cancelButton = (text: string, onPress?: () => void): AlertButton => ({
  text,
  style: 'cancel',
  onPress,
});

/** Quick questions with one, two or three buttons; each button closes the dialog. */
export class DialogCustom {
  static SimpleDialog(title: string, message: string, button = translate('ok')) {
    showAlert({ title, message, buttons: [{ text: button }] });
  }
  static dialogFunctionOk(
    title: string,
    message: string,
    onConfirm: () => void,
    ok = translate('ok'),
    cancel = translate('cancel'),
  ) {
    showAlert({
      title,
      message,
      buttons: [cancelButton(cancel), { text: ok, onPress: onConfirm }],
    });
  }
  static dialogAllFunction(
    title: string,
    message: string,
    onConfirm: () => void,
    onCancel: () => void,
    ok = translate('ok'),
    cancel = translate('cancel'),
  ) {
    showAlert({
      title,
      message,
      buttons: [cancelButton(cancel, onCancel), { text: ok, onPress: onConfirm }],
    });
  }
  static funcParamDialog<A extends unknown[]>(
    title: string,
    message: string,
    action: (...params: A) => void,
    ...params: A
  ) {
    DialogCustom.dialogFunctionOk(title, message, () => action(...params));
  }
  static dialogWith3Btn(
    title: string,
    message: string,
    onFirst: () => void,
    onSecond: () => void,
    first = translate('ok'),
    second = translate('ok'),
    cancel = translate('cancel'),
  ) {
    showAlert({
      title,
      message,
      buttons: [
        cancelButton(cancel),
        { text: first, onPress: onFirst },
        { text: second, onPress: onSecond },
      ],
    });
  }
}
