import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { translate } from '../app/texts/translate';
import { space } from '../app/theme/tokens';
import { AppButton } from './AppButton';
import { LoadingView } from './LoadingView';
import { Message } from './Message';
import { PullToRefresh } from './PullToRefresh';
import { ImageRegistry } from './pictures/ImageRegistry';
import type { Fetched } from './useFetched';

interface FetchedPageProps<T> {
  of: Fetched<T>;
  children: (data: T) => ReactNode;
}

/** A page that comes from the server, and can be pulled down to have it anew. */
export function FetchedPage<T>({ of, children }: FetchedPageProps<T>) {
  const { data, isLoading, reload } = of;
  if (data === undefined && isLoading) return <LoadingView style={{ flex: 1 }} />;
  return (
    <ScrollView
      contentContainerStyle={{ flexGrow: 1, gap: space.m, padding: space.l }}
      refreshControl={<PullToRefresh refreshing={isLoading} onRefresh={reload} />}
    >
      {data === undefined ? (
        <Message picture={ImageRegistry.noNetwork} text={translate('error_load_data')}>
          <AppButton text={translate('retry')} onPress={reload} />
        </Message>
      ) : (
        children(data)
      )}
    </ScrollView>
  );
}
