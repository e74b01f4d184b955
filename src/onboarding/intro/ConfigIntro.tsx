import type { ReactNode } from 'react';
import type { SvgDrawing } from '../../app/drawing';
import { translate } from '../../app/texts/translate';
import { type BoxAction, ConfigBoxView } from '../common/ConfigBoxView';
import { pictures } from '../common/pictures';

interface ConfigIntroProps {
  /** what makes the device wait for its set-up */
  texts: readonly string[];
  picture?: SvgDrawing;
  onSubmit: () => void;
  /** shows a second button, for a device that is to take the place of an old one */
  onRestore?: () => void;
  /** below the texts: `OtherMethods` */
  children?: ReactNode;
}

/** The first step of every set-up: the person gets the device ready. */
export function ConfigIntro(props: ConfigIntroProps) {
  const { texts, picture = pictures.waiting, onSubmit, onRestore, children } = props;
  const actions: BoxAction[] = [{ text: translate('next'), onPress: onSubmit }];
  if (onRestore)
    actions.unshift({ text: translate('gateway.restore'), onPress: onRestore, isSecond: true });
  return (
    <ConfigBoxView
      picture={picture}
      step={1}
      title={translate('configAPTitleStep1')}
      texts={texts}
      actions={actions}
    >
      {children}
    </ConfigBoxView>
  );
}
