import { captcha } from './codes';
import { Plain, type Requests } from './request';

const page = (title: string, body: string) =>
  new Plain(
    `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>body{font:16px/1.5 system-ui;margin:24px;color:#1d2b25;background:#fff}
button{font:inherit;padding:12px 20px;border:0;border-radius:12px;background:#2f8f66;color:#fff}</style>
<h1>${title}</h1>${body}</html>`,
    'text/html; charset=utf-8',
  );

/** Tells the app what happened, whether it shows the page in a web view or in a frame. */
const TELL = `const tell=text=>{window.ReactNativeWebView?window.ReactNativeWebView.postMessage(text):parent.postMessage(text,'*')};`;

/** Pages that the app opens, by their path behind "pages/". */
export const pages: Requests = {
  privacy: () =>
    page(
      'Terms and privacy',
      '<p>This house is simulated. What you enter stays in the memory of this computer until the simulator stops.</p>',
    ),
  offer: () => page('A lamp for every room', '<p>Thank you for looking at our banner.</p>'),
  captcha: () =>
    page(
      'Are you a person?',
      `<button onclick="fetch('captcha/passed').then(()=>tell('passed'))">Yes, I am</button>
<script>${TELL}tell('open')</script>`,
    ),
  'captcha/passed': ({ world }) => {
    captcha(world).passedUntil = Date.now() + 10 * 60_000;
    return new Plain('passed', 'text/plain');
  },
};
