import { stripHtmlTags } from './stripHtmlTags';

const emoji = (name: string, id = 'emoji') =>
  `<span style="background-image: url(&quot;https://x/${name}.png&quot;)" data-testid="${id}"><span>:)</span></span>`;

test.each<[string, string | null, string]>([
  ['nothing', null, ''],
  ['links', 'See <A class="b" href="x?a=1">our page</A>.', 'See our page.'],
  ['lines', '<p>One<br />two</p><div>three</div><p></p><p></p>four', 'One\ntwo\nthree\n\nfour'],
  ['emoji of several characters', `a${emoji('1f468-200d-1f469')}b`, 'a👨‍👩b'],
  ['emoji that do not exist', `a${emoji('ffffffff')}b`, 'ab'],
  ['other spans', `a${emoji('1f600', 'face')}b`, 'a:)b'],
  ['entities', '&nbsp;Tom &amp; &quot;Ann&quot; &lt;3 &amp;lt;', 'Tom & "Ann" <3 <'],
])('%s', (_, html, text) => expect(stripHtmlTags(html)).toBe(text));
