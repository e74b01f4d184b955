import { getAppName } from '../app/helpers/phone';
import { pushReceived } from '../app/lifecycle';
import type { PushMessage } from '../app/manifest';
import { notices } from '../platform/notices';
import { push } from '../platform/push';
import { whenHome } from './links';

const CHANNEL = 'sovelan-channel-id';

/** Hands push messages and tapped notices to the features, as long as the app runs. */
export function followPushes() {
  const channel = {
    id: CHANNEL,
    name: `${getAppName()} channel`,
    description: `${getAppName()} default channel`,
  };
  // Only notices that stand for a push message carry `run`.
  const tapped = ({ run, ...message }: Record<string, unknown>) => {
    if (!run) return;
    const about = message as unknown as PushMessage;
    whenHome(() => pushReceived({ ...about, isTapped: true, isLocal: true }));
  };
  notices.start(channel, tapped).catch(() => {});
  push.onMessage((message) => void pushReceived({ ...message, isTapped: false }));
  push.onOpened((message) => whenHome(() => pushReceived({ ...message, isTapped: true })));
}
