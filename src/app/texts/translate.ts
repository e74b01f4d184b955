import { getLocales } from 'expo-localization';

/**
 * Every text of the app, by its key. A feature adds its own table, written in English first:
 * `declare module '../app/texts/translate' { interface TextTable extends English {} }`
 * where `English` is the type of that table. Keys of a group are written with their path: "alarm.add".
 */
export interface TextTable {}
export type TextKey = keyof TextTable & string;

export const VIETNAM = 'vi';
export const ENGLISH = 'en';
export const LAO = 'lo';
export const JAPAN = 'ja';
export const languageCodes = [VIETNAM, ENGLISH, LAO, JAPAN] as const;
export type LanguageCode = (typeof languageCodes)[number];

type Texts = Record<string, string>;
/** One feature's texts. Each table has the type of the English one, so that none lacks a text. */
export type FeatureTexts = Record<LanguageCode, () => Texts>;

const features = new Set<FeatureTexts>();
const tables = new Map<LanguageCode, Texts>();
const memo = new Map<string, string>();
let current: LanguageCode = VIETNAM;

export function installTexts(texts: FeatureTexts) {
  features.add(texts);
  tables.clear();
  memo.clear();
}

function table(language: LanguageCode): Texts {
  let joined = tables.get(language);
  if (!joined) {
    // Without a prototype: keys that come from outside must not find its members.
    joined = Object.create(null) as Texts;
    for (const texts of features) Object.assign(joined, texts[language]());
    tables.set(language, joined);
  }
  return joined;
}

/** The table of each language, put together on first use. */
export const translationGetters: Record<LanguageCode, () => Texts> = {
  vi: () => table('vi'),
  en: () => table('en'),
  lo: () => table('lo'),
  ja: () => table('ja'),
};

const isKnown = (code: string | null | undefined): code is LanguageCode =>
  languageCodes.includes(code as LanguageCode);

/** The first of the phone's preferred languages that the app speaks, else Vietnamese. */
export const bestLanguage = (): LanguageCode =>
  getLocales()
    .map((locale) => locale.languageCode)
    .find(isKnown) ?? VIETNAM;

export function setI18nConfig(language?: string) {
  current = isKnown(language) ? language : bestLanguage();
  memo.clear();
}

export const currentLanguage = () => current;

/** A placeholder without a value shows nothing. */
const fill = (text: string, params: Record<string, unknown> = {}) =>
  text.replace(/%\{(\w+)\}|\{\{(\w+)\}\}/g, (_, a, b) => String(params[a ?? b] ?? ''));

/**
 * The text of a key in the current language; a key that has none shows itself. Keys that come from
 * outside (error codes, server records) are passed with `as TextKey`.
 */
export function translate(key: TextKey, params?: Record<string, unknown>): string {
  const known = memo.get(key);
  const text = known ?? table(current)[key] ?? key;
  if (known === undefined) memo.set(key, text);
  return text.includes('{') ? fill(text, params) : text;
}
