/** What a person can ask of the house in a sentence. */
export type VoiceAction = 'run' | 'on' | 'off' | 'open' | 'close';

export interface VoiceCommand {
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

export const isSameName = (phrase: string, name: string) => essenceOf(phrase) === essenceOf(name);

export interface Named {
  name: string;
  /** name of its room */
  room: string;
}

/**
 * What a phrase means: everything of that name, in the room if it names one. A phrase that is nobody's name still finds
 * what it describes, unless it describes several: "the lamp in the kitchen" where there is only a table lamp.
 */
export function findNamed<T extends Named>(phrase: string, all: readonly T[]): T[] {
  const wanted = essenceOf(phrase);
  const known = all.map((entry) => {
    const room = essenceOf(entry.room);
    return { entry, name: essenceOf(entry.name), places: [room, `phòng ${room}`, `${room} room`] };
  });
  const exact = known.filter(
    ({ name, places }) =>
      name === wanted ||
      places.some((place) => wanted === `${name} ${place}` || wanted === `${place} ${name}`),
  );
  if (exact.length) return exact.map(({ entry }) => entry);
  const words = wanted.split(' ');
  const described = known.filter(({ name, places }) => {
    const ownWords = name.split(' ');
    const allWords = [...ownWords, ...places.join(' ').split(' ')];
    return (
      words.some((word) => ownWords.includes(word)) &&
      words.every((word) => allWords.includes(word))
    );
  });
  return described.length === 1 ? described.map(({ entry }) => entry) : [];
}
