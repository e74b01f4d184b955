import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { getUrlWithParams } from '../../app/helpers/values';
import { siteKey, urlCaptcha } from '../../app/server/urls';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { TextButton } from '../../components/buttons/TextButton';
import { AppModal } from '../../components/dialogs/AppModal';
import { WebView } from '../../platform/webView';

export interface CaptchaHandle {
  /** Shows the challenge; true when the person has passed it. */
  ask(): Promise<boolean>;
}

/** Texts by which the page tells that it was not passed; "open" only says that it is there. */
const FAILURES = ['cancel', 'error', 'expired'];
const OPEN = 'open';

/** A challenge on a page of its own, before the server sends a code. */
export function CaptchaView({ ref }: { ref?: Ref<CaptchaHandle> }) {
  const [isOpen, setOpen] = useState(false);
  const answer = useRef<(isPassed: boolean) => void>(undefined);
  const close = (isPassed: boolean) => {
    setOpen(false);
    answer.current?.(isPassed);
  };
  useImperativeHandle(
    ref,
    () => ({
      ask: () =>
        new Promise((done) => {
          answer.current = done;
          setOpen(true);
        }),
    }),
    [],
  );
  return (
    <AppModal isVisible={isOpen} title={translate('captchaTitle')} onHind={() => close(false)}>
      <View style={{ height: 420, marginTop: space.m }}>
        <WebView
          address={getUrlWithParams(urlCaptcha, { siteKey, lang: 'vi' })}
          title={translate('captchaTitle')}
          onMessage={(text) => {
            if (text !== OPEN) close(!FAILURES.includes(text));
          }}
          onError={() => close(false)}
        />
      </View>
      <TextButton
        text={translate('cancel')}
        onPress={() => close(false)}
        style={{ alignSelf: 'center', paddingHorizontal: space.xl }}
      />
    </AppModal>
  );
}
