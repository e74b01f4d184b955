import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import { requestRecognitionPermission } from '../../app/permissions';
import { translate } from '../../app/texts/translate';
import { useIsCovered } from '../../components/dialogs/covers';
import { speech } from '../../platform/speech';
import type { Ear } from '../../platform/speech/types';
import { LISTENING_LOCALE } from './speak';

/** ms without a new word after which a sentence is complete */
const SILENCE = 1500;
/** ms after which a recogniser that says nothing is given up */
const PATIENCE = 10_000;

type Timer = ReturnType<typeof setTimeout>;

interface Session {
  /** runs once something was understood */
  silence?: Timer;
  patience?: Timer;
  end: () => void;
}

interface Listener {
  /** what was understood so far */
  words: string;
  isListening: boolean;
  start: () => void;
  /** the same after a pause, in ms; `stop` ends that too */
  resume: (pause: number) => void;
  /** what was heard is forgotten */
  stop: () => void;
}

interface Hopes {
  /** The person sees that somebody listens. Nobody does where he does not. */
  isInSight: boolean;
  /** A sentence is complete. */
  onSentence: (sentence: string) => void;
  onVolume?: Ear['onVolume'];
  /** Nobody understands speech here. */
  onUnavailable?: () => void;
}

/** Listens to one sentence at a time, while its component is in sight. */
export function useListening(hopes: Hopes): Listener {
  const [words, setWords] = useState('');
  const [isListening, setListening] = useState(false);
  const isInSight = useRef(false);
  const session = useRef<Session>({ end: () => {} });

  const stop = () => {
    const { silence, patience, end } = session.current;
    clearTimeout(silence);
    clearTimeout(patience);
    end();
    session.current = { end: () => {} };
    setWords('');
    setListening(false);
  };
  const complete = useEffectEvent((sentence: string) => {
    stop();
    hopes.onSentence(sentence);
  });
  const ended = useEffectEvent<NonNullable<Ear['onEnd']>>((problem) => {
    clearTimeout(session.current.patience);
    // What has been understood is still going to be done.
    if (!problem && session.current.silence) return;
    stop();
    if (problem === 'unavailable') hopes.onUnavailable?.();
    if (problem === 'offline') flashMessageShowError(translate('voice.noNetwork'));
  });
  const heard = useEffectEvent((level: number) => hopes.onVolume?.(level));

  const listen = () => {
    if (!isInSight.current) return;
    stop();
    setListening(true);
    const waitForMore = () => {
      clearTimeout(session.current.patience);
      session.current.patience = setTimeout(stop, PATIENCE);
    };
    waitForMore();
    session.current.end = speech.listen(LISTENING_LOCALE, {
      onWords(text) {
        waitForMore();
        if (!text) return;
        setWords(text);
        clearTimeout(session.current.silence);
        session.current.silence = setTimeout(() => complete(text), SILENCE);
      },
      onVolume: (level) => heard(level),
      onEnd: (problem) => ended(problem),
    });
  };

  const leave = useEffectEvent(stop);
  const isCovered = useIsCovered();
  const isSeen = hopes.isInSight && !isCovered;
  useEffect(() => {
    isInSight.current = isSeen;
    return () => {
      isInSight.current = false;
      leave();
    };
  }, [isSeen]);
  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'background') leave();
    });
    return () => subscription.remove();
  }, []);
  const start = () => {
    if (speech.canListen()) requestRecognitionPermission(listen);
    else hopes.onUnavailable?.();
  };

  return {
    ...{ words, isListening, start, stop },
    resume(pause) {
      if (isInSight.current) session.current.patience = setTimeout(start, pause);
    },
  };
}
