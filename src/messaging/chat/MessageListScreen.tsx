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
  const { messages, connection, isLoadingOlder, loadOlder, outbox, reconnect } = useShopChat();
  return (
    <StoreFrame hasFoot title={translate('chat.shop')}>
      {connection === 'broken' && !messages.length ? (
        <Message picture={ImageRegistry.noNetwork} text={translate('chat.disconnected')}>
          <AppButton text={translate('chat.reconnect')} onPress={reconnect} />
        </Message>
      ) : connection === 'opening' && !messages.length ? (
        <LoadingView style={{ flex: 1 }} aria-label={translate('loading')} />
      ) : (
        <ChatView
          messages={messages}
          onLoadOlder={loadOlder}
          isLoadingOlder={isLoadingOlder}
          outbox={outbox}
          maxPictures={1}
          onReconnect={connection === 'broken' ? reconnect : undefined}
        />
      )}
    </StoreFrame>
  );
}
