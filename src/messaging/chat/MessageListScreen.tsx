import { translate } from '../../app/texts/translate';
import { TextButton } from '../../components/buttons/TextButton';
import { LoadingView } from '../../components/fetched/LoadingView';
import { Message } from '../../components/fetched/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { StoreFrame } from '../../store/parts/StoreAppBar';
import { ChatView } from './ChatView';
import { useShopChat } from './useShopChat';

/** The conversation with the shop. */
export function MessageListScreen() {
  const { messages, line, isLoadingOlder, loadOlder, outbox, reconnect } = useShopChat();
  return (
    <StoreFrame hasFoot title={translate('chat.shop')}>
      {line === 'broken' && !messages.length ? (
        <Message picture={ImageRegistry.noNetwork} text={translate('chat.noLine')}>
          <TextButton text={translate('chat.reconnect')} icon="refresh" onPress={reconnect} />
        </Message>
      ) : line === 'opening' && !messages.length ? (
        <LoadingView style={{ flex: 1 }} />
      ) : (
        <ChatView
          messages={messages}
          onOldest={loadOlder}
          isLoadingOlder={isLoadingOlder}
          outbox={outbox}
          mostPictures={1}
          onReconnect={line === 'broken' ? reconnect : undefined}
        />
      )}
    </StoreFrame>
  );
}
