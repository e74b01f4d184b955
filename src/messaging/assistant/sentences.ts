/** What a person can ask of the house in a sentence. */
export type VoiceAction = 'run' | 'on' | 'off' | 'open' | 'close';

interface VoiceCommand {
  action: VoiceAction;
  /** what it is to be done to, in the person's words */
  phrase: string;
}

/** In the form in which names are compared. */
export const textNormal = (text: string): string =>
  text
    .normalize('NFC')
    .toLowerCase()
    .replace(/[\s.,;:!?"“”'’\-–]+/g, ' ')
    .trim();

const numberWords = [
  ['không', 'zero'],
  ['một', 'one'],
  ['hai', 'two'],
  ['ba', 'three'],
  ['bốn', 'four'],
  ['năm', 'five'],
  ['sáu', 'six'],
  ['bảy', 'seven'],
  ['tám', 'eight'],
  ['chín', 'nine'],
  ['mười', 'ten'],
];
const digits = new Map(
  numberWords.flatMap((words, number) => words.map((word) => [word, String(number)])),
);
/** Words that say nothing about which device is meant. */
const fillers = new Set(['the', 'my', 'in', 'at', 'of', 'ở', 'trong', 'tại', 'của', 'cái']);

/** Recognisers write numbers as words or as digits, as they like. */
export const handlerNumber = (text: string): string =>
  text
    .split(' ')
    .map((word) => digits.get(word) ?? word)
    .join(' ');

/** The words of a name that count. */
function essenceOf(text: string): string {
  const words = handlerNumber(textNormal(text)).split(' ');
  const telling = words.filter((word) => !fillers.has(word));
  return (telling.length ? telling : words).join(' ');
}

// The verb stands first: "don't turn on …" must not be taken for its opposite.
const commands: [VoiceAction, RegExp][] = [
  ['run', /^(?:kích hoạt|run|start|activate) (.+)$/],
  ['on', /^(?:bật|(?:turn|switch) on) (.+)$/],
  ['off', /^(?:tắt|(?:turn|switch) off) (.+)$/],
  ['close', /^(?:đóng|close) (.+)$/],
  ['open', /^(?:mở|open) (.+)$/],
  ['on', /^(?:turn|switch) (.+) on$/],
  ['off', /^(?:turn|switch) (.+) off$/],
];

/** The command in a Vietnamese or English sentence. */
export function handlerAction(sentence: string): VoiceCommand | undefined {
  const text = textNormal(sentence);
  for (const [action, pattern] of commands) {
    const phrase = pattern.exec(text)?.[1];
    if (phrase) return { action, phrase };
  }
}

export type VoiceQuestion = 'greeting' | 'time' | 'lunarDate' | 'date' | 'weather';

const questions: [VoiceQuestion, RegExp][] = [
  ['greeting', /^(xin chào|hello|alo)$/],
  ['time', /giờ.*mấy|mấy.*giờ|^what time/],
  ['lunarDate', /lịch âm|âm lịch|^what.* lunar/],
  ['date', /hôm nay.*ngày|ngày.*hôm nay|^what.* (date|day)\b/],
  ['weather', /thời tiết.*hôm nay|hôm nay.*thời tiết|^(what|how).* weather/],
];

/** What the person wants to know, if it is something that can be answered at once. */
export function handlerQuickQuestion(sentence: string): VoiceQuestion | undefined {
  const text = textNormal(sentence);
  return questions.find(([, pattern]) => pattern.test(text))?.[0];
}

interface Named {
  name: string;
  /** name of its room */
  room?: string;
}

/** Some recognisers leave accents out, and so do some people who give names. */
const withoutAccents = (text: string) =>
  text.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/g, 'd');

/**
 * What a phrase means: everything of that name, in the room if it names one. Accents count only where they tell two
 * names apart. Part of a name may mean anything, and finds nothing.
 */
export function findNamed<T extends Named>(phrase: string, all: readonly T[]): T[] {
  const findBy = (formOf: (text: string) => string) => {
    const wanted = formOf(phrase);
    return all.filter((entry) => {
      const name = formOf(entry.name);
      if (name === wanted) return true;
      const room = formOf(entry.room ?? '');
      const places = room ? [room, `${formOf('phòng')} ${room}`, `${room} room`] : [];
      return places.some((place) => wanted === `${name} ${place}` || wanted === `${place} ${name}`);
    });
  };
  const exact = findBy(essenceOf);
  return exact.length ? exact : findBy((text) => withoutAccents(essenceOf(text)));
}
