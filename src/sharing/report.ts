import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import { type TextKey, translate } from '../app/texts/translate';

/** Does something on the server and tells what came of it. */
export async function report(act: () => Promise<unknown>, success: TextKey) {
  try {
    await act();
    flashMessageShowSuccess(translate(success));
  } catch (error) {
    flashMessageShowError(error);
  }
}
