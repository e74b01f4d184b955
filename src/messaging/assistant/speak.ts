import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { currentLanguage, type LanguageCode } from '../../app/texts/translate';
import { speech } from '../../platform/speech';

const locales: Record<LanguageCode, string> = {
  vi: 'vi-VN',
  en: 'en-US',
  lo: 'lo-LA',
  ja: 'ja-JP',
};
/** of the app's texts */
export const speakingLocale = () => locales[currentLanguage()];
/** Devices are mostly called by Vietnamese names, whatever language the app speaks. */
export const LISTENING_LOCALE = locales.vi;

/** Answers the person, aloud and in a banner. Voices need some names written as they sound. */
export function speak(text: string, kind: 'success' | 'danger' = 'success', aloud = text) {
  speech.say(aloud, speakingLocale());
  if (kind === 'success') flashMessageShowSuccess(text);
  else flashMessageShowError(text);
}
