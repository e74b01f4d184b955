import { translate } from '../../app/texts/translate';
import { AppButton } from '../../components/buttons/AppButton';
import { LoadingView } from '../../components/fetched/LoadingView';
import { Message } from '../../components/fetched/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { StoreFrame } from '../../store/parts/StoreAppBar';
import { ChatView } from './ChatView';
import { useShopChat } from './useShopChat';

/** Chat with the shop. */
export function MessageListScreen() {
  const { messages, line, isLoadingOlder, loadOlder, outbox, reconnect } = useShopChat();
  return (
    <StoreFrame hasFoot title={translate('chat.shop')}>
      {line === 'broken' && !messages.length ? (
        <Message picture={ImageRegistry.noNetwork} text={translate('chat.noLine')}>
          <AppButton text={translate('chat.reconnect')} onPress={reconnect} />
        </Message>
      ) : line === 'opening' && !messages.length ? (
        <LoadingView style={{ flex: 1 }} aria-label={translate('loading')} />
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
