import { translate } from '../../app/texts/translate';
import { Message } from '../fetched/Message';
import { ImageRegistry } from '../pictures/ImageRegistry';
import { ScreenFrame } from './ScreenFrame';

/** Stands in place of an entry that was removed before its screen opened. */
export const GonePage = ({ title }: { title: string }) => (
  <ScreenFrame title={title}>
    <Message picture={ImageRegistry.noData} text={translate('entryGone')} />
  </ScreenFrame>
);
