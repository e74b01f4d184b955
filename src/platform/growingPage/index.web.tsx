import { useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';
import type { GrowingPageComponent, GrowingPageProps } from './types';

/** points: a browser tells nothing of a page from elsewhere, which therefore scrolls by itself */
const FOREIGN_PAGE = 600;

export const GrowingPage = (({
  html,
  address,
  onHeight,
  onLink,
  title,
  style,
}: GrowingPageProps) => {
  const observer = useRef<ResizeObserver>(undefined);
  // Of a page that is gone the browser would tell in every frame that it cannot tell its size.
  useEffect(() => () => observer.current?.disconnect(), []);
  const measured = useEffectEvent((body: HTMLElement) => onHeight(body.scrollHeight));
  const pressed = useEffectEvent((event: MouseEvent) => {
    const link = (event.target as Element).closest('a[href]');
    if (!link) return;
    event.preventDefault();
    onLink(link.getAttribute('href') ?? '');
  });
  const loaded = useEffectEvent((frame: HTMLIFrameElement) => {
    const body = html === undefined ? null : frame.contentDocument?.body;
    if (!body) return onHeight(FOREIGN_PAGE);
    observer.current?.disconnect();
    observer.current = new ResizeObserver(() => measured(body));
    observer.current.observe(body);
    body.addEventListener('click', (event) => pressed(event));
  });
  return (
    <View style={style}>
      <iframe
        // Without leave to run scripts, the page can do nothing but be looked at; the app measures it.
        sandbox={html === undefined ? undefined : 'allow-same-origin'}
        srcDoc={html}
        src={html === undefined ? address : undefined}
        title={title}
        onLoad={({ currentTarget }) => loaded(currentTarget)}
        style={{ flex: 1, border: 0, colorScheme: 'normal' }}
      />
    </View>
  );
}) satisfies GrowingPageComponent;
