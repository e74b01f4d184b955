import { useState } from 'react';
import { AppButton } from '../../src/components/buttons/AppButton';
import { AutoHeightWebView } from '../../src/components/html/AutoHeightWebView';
import { DynamicHeightWebViewStore } from '../../src/components/html/DynamicHeightWebViewStore';
import { getFullDescriptionByBodyHtmlNew } from '../../src/components/html/pages';
import { Case } from '../Case';

const article = `<h2>A lamp for every room</h2>
<p style="color:red;font-size:9px">Small red letters of an editor become readable. <a href="https://example.com">Read on</a>,
<a href="mailto:help@example.com">write to us</a>, <a href="sovelan://remove">open the app itself</a>.</p>
<img width="2000" height="400" alt="" src="data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='2000' height='400'%3E%3Cpath fill='%2352b788' d='M0 0h2000v400H0z'/%3E%3C/svg%3E">
<table border="1"><tr><th>Power</th><td>9 W</td></tr><tr><th>Light</th><td>800 lm</td></tr></table>
<script>document.body.innerHTML = 'The script of the page ran.'</script>
<p onclick="this.textContent = 'ran'"><img src="x" onerror="document.body.innerHTML = 'The script of the picture ran.'"></p>
<form action="https://example.com"><button>Send</button></form>
<p>The end.</p>`;

export default function Html() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Case title="AutoHeightWebView, an article">
        <AutoHeightWebView title="Article" html={getFullDescriptionByBodyHtmlNew(article)} />
      </Case>
      <Case title="AutoHeightWebView, folded">
        <AutoHeightWebView html={article} showMore={isOpen} />
        <AppButton text={isOpen ? 'Less' : 'More'} onPress={() => setOpen(!isOpen)} />
      </Case>
      <Case title="DynamicHeightWebViewStore">
        <DynamicHeightWebViewStore description="<p>A plain description,</p><p>with two paragraphs.</p>" />
      </Case>
    </>
  );
}
