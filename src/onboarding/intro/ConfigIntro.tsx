import { useRef } from 'react';
import { translate } from '../../app/texts/translate';
import type { SvgDrawing } from '../../components/IconView';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextButton } from '../../components/TextButton';
import { type BoxAction, ConfigBoxView } from '../common/ConfigBoxView';
import type { ConfigKind } from '../common/kinds';
import { methodsOf } from '../common/methods';
import { pictures } from '../common/pictures';
import { ConfigOptionSheet } from './ConfigOptionSheet';

interface ConfigIntroProps {
  /** what makes the device wait for its set-up */
  texts: readonly string[];
  picture?: SvgDrawing;
  /** the sort of device, and the way in which it is being added: the others are offered */
  item?: ConfigKind;
  method?: string;
  onSubmit: () => void;
  /** shows a second button, for a device that is to take the place of an old one */
  onRestore?: () => void;
}

/** The first step of every set-up: the person gets the device ready. */
export function ConfigIntro(props: ConfigIntroProps) {
  const { texts, picture = pictures.waiting, item, method, onSubmit, onRestore } = props;
  const sheet = useRef<SheetHandle>(null);
  const others = item ? methodsOf(item).filter((one) => one !== method) : [];
  const actions: BoxAction[] = [{ text: translate('configNextStep'), onPress: onSubmit }];
  if (onRestore)
    actions.unshift({ text: translate('gateway.restore'), onPress: onRestore, isSecond: true });
  return (
    <>
      <ConfigBoxView
        picture={picture}
        step={1}
        title={translate('configAPTitleStep1')}
        texts={texts}
        actions={actions}
      >
        {others.length > 0 ? (
          <TextButton
            icon="dots-horizontal"
            text={translate('otherOptions')}
            onPress={() => sheet.current?.open()}
          />
        ) : null}
      </ConfigBoxView>
      {item ? <ConfigOptionSheet ref={sheet} item={item} methods={others} /> : null}
    </>
  );
}
