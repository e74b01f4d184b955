/** Chat programs put emoji into texts as pictures, whose names are the numbers of their characters. */
const EMOJI =
  /<span(?=[^>]*\sdata-testid=["']emoji["'])[^>]*background-image[^>]*\/([0-9a-f]+(?:-[0-9a-f]+)*)\.png[^>]*>.*?<\/span>/gis;
const LAST_CODE = 0x10ffff;

const emojiOf = (_: string, name: string) =>
  name
    .split('-')
    .map((digits) => Number.parseInt(digits, 16))
    .map((code) => (code <= LAST_CODE ? String.fromCodePoint(code) : ''))
    .join('');

/** The text of a post, as other apps take it. */
export const stripHtmlTags = (html: string | null | undefined): string =>
  (html ?? '')
    .replace(EMOJI, emojiOf)
    .replace(/<br\s*\/?>|<\/(?:p|div)>/gi, '\n')
    .replace(/<[^>]*>/g, '')
    .replaceAll('&nbsp;', ' ')
    .replaceAll('&amp;', '&')
    .replaceAll('&quot;', '"')
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replace(/\n{2,}/g, '\n\n')
    .trim();
