import { translate } from '../../app/texts/translate';
import { LoadingView } from '../../components/LoadingView';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import type { ListPhase } from '../usePagedList';
import { LoadAgain } from './LoadAgain';

interface NoEntriesProps {
  phase: ListPhase;
  /** what it says when there is nothing */
  text?: string;
  onReload?: () => void;
}

/** What stands in an empty list: it is being loaded, could not be, or there is nothing. */
export function NoEntries({ phase, text, onReload }: NoEntriesProps) {
  if (phase === 'first') return <LoadingView style={{ marginTop: 48 }} />;
  if (phase === 'failed' && onReload)
    return <LoadAgain text={translate('noInternetText')} onReload={onReload} />;
  return <Message picture={ImageRegistry.notFound} text={text ?? translate('store.empty')} />;
}
