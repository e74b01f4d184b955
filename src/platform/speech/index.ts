import { requireOptionalNativeModule } from 'expo';
import type { Speech, SpeechProblem } from './types';

interface Subscription {
  remove(): void;
}
interface Recogniser {
  start(options: { lang: string; interimResults: boolean; volumeChangeEventOptions: object }): void;
  abort(): void;
  isRecognitionAvailable(): boolean;
  addListener(
    event: 'result',
    hear: (event: { results: { transcript: string }[] }) => void,
  ): Subscription;
  addListener(event: 'volumechange', hear: (event: { value: number }) => void): Subscription;
  addListener(event: 'error', hear: (event: { error: string }) => void): Subscription;
  addListener(event: 'end', hear: () => void): Subscription;
}
interface Voice {
  speak(id: string, text: string, options: { language: string }): Promise<void>;
}
const recogniser = requireOptionalNativeModule<Recogniser>('ExpoSpeechRecognition');
const voice = requireOptionalNativeModule<Voice>('ExpoSpeech');

const problems: Record<string, SpeechProblem> = {
  network: 'offline',
  'language-not-supported': 'unavailable',
  'service-not-allowed': 'unavailable',
};

let lastSaid = 0;

export const speech = {
  canListen: () => recogniser?.isRecognitionAvailable() ?? false,
  listen(language, ear) {
    if (!recogniser) {
      ear.onEnd('unavailable');
      return () => {};
    }
    let problem: SpeechProblem | undefined;
    const subscriptions = [
      recogniser.addListener('result', ({ results }) => ear.onWords(results[0]?.transcript ?? '')),
      recogniser.addListener('volumechange', ({ value }) => ear.onVolume?.(value)),
      recogniser.addListener('error', ({ error }) => {
        problem = problems[error];
      }),
      recogniser.addListener('end', () => {
        leave();
        ear.onEnd(problem);
      }),
    ];
    const leave = () => {
      for (const subscription of subscriptions.splice(0)) subscription.remove();
    };
    recogniser.start({
      lang: language,
      interimResults: true,
      volumeChangeEventOptions: { enabled: true, intervalMillis: 100 },
    });
    return () => {
      leave();
      recogniser.abort();
    };
  },
  say: (text, language) =>
    void voice?.speak(`said${++lastSaid}`, text, { language }).catch(() => {}),
} satisfies Speech;
