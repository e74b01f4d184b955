import { appStore } from '../../app/store';
import { getTheme, type Palette } from '../../app/theme/palette';

/** Nothing that the server or a user wrote may run, send a form or change where links lead. */
const POLICY =
  "default-src 'none'; style-src 'unsafe-inline' https:; img-src https: http: data:; font-src https: data:; media-src https: http:; frame-src https:; form-action 'none'; base-uri 'none'";

/**
 * With its doctype the body is as high as its content, and not at least as high as the view; as a flow root
 * it counts all margins.
 */
const HEAD = `<!doctype html><html lang="en"><head><meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${POLICY}">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1"><title>Sovelan</title>
<style>body{display:flow-root}`;
const page = (body: string, style: string) =>
  `${HEAD}${style}</style></head><body>${body}</body></html>`;

const MEDIA = 'img,video,iframe{max-width:100%;height:auto}';
const FONT = 'font-family:system-ui,-apple-system,Roboto,sans-serif';

/** A description in its own look; pictures are as wide as the page. */
export const getFullDescriptionByBodyHtml = (body: string) =>
  page(body, 'img{width:100%;max-width:100%;height:auto}');

/** An article in one look, whatever sizes and colours it brings. */
export function getFullDescriptionByBodyHtmlNew(body: string) {
  const { text, main, border } = getTheme(appStore.getState().theme.name);
  const plain = 'font-size:16px!important;line-height:1.6!important';
  return page(
    body,
    `body{margin:0;overflow-x:hidden;overflow-wrap:anywhere;${FONT}}
body,div,p,span,font,td,th,li{${plain};color:${text}!important;background:none!important}
h1,h2,h3,h4,h5,h6{${plain};color:${text}!important;font-weight:bold!important}
${MEDIA}img,video,iframe{display:block;margin:8px auto}
table{width:100%!important;border-collapse:collapse}td,th{border-color:${border}}
a,a *{color:${main}!important;text-decoration:underline!important}`,
  );
}

/** Chat programs put emoji into texts as pictures, whose names are the numbers of the characters. */
const EMOJI = /<span[^>]*data-testid=["']emoji["'][^>]*>.*?<\/span>/gi;
function emojiOf(picture: string): string {
  const code = Number.parseInt(/\/([0-9a-f]+)\.png/i.exec(picture)?.[1] ?? '', 16);
  return code <= 0x10ffff ? String.fromCodePoint(code) : '';
}

/** A post in the colours of the screen around it. */
export const getFullDescriptionByBodyHtmlCustom = (
  body: string,
  text: string,
  background: string,
) =>
  body &&
  page(
    body.replace(EMOJI, emojiOf),
    `body{margin:0;font-size:16px;line-height:1.6;${FONT};background:${background}!important}
p{margin:0 0 8px;color:${text}!important;background:${background}!important}img{width:100%;height:auto}`,
  );

/** Such an element can lead to another page by itself, which the policy does not forbid. */
const tamed = (body: string) => body.replace(/<meta\b/gi, '<x-meta');

/** What every HTML of the server is shown in; a page that was made here keeps its look. */
export const wrapped = (html: string, { text, main }: Palette) =>
  html.startsWith(HEAD)
    ? HEAD + tamed(html.slice(HEAD.length))
    : page(
        tamed(html),
        `body{margin:0;color:${text};${FONT}}a{color:${main}}
${MEDIA}table{width:100%;border-collapse:collapse}`,
      );
