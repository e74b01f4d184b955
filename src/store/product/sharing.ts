import { useFocusEffect } from '@react-navigation/native';
import { setStringAsync } from 'expo-clipboard';
import { useCallback, useRef } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Share } from 'react-native';
import { flashMessageShowSuccess } from '../../app/flash';
import { formatDate } from '../../app/helpers/dates';
import type { Id } from '../../app/records';
import { DomainStore } from '../../app/server/urls';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { isUserAgent } from '../../device/rights';
import { sendStatistic } from '../requests';

/** A link into the app. An agency that shares it serves the orders that it brings. */
export function getProductShareUrl(id: Id): string {
  const user = currentUser();
  return `${DomainStore}${id}${user && isUserAgent(user) ? `?agency_id=${user.id}` : ''}`;
}

/** Lets the person choose where the link goes. Where that is not possible, or nowhere, it is copied. */
export async function handleShare(id: Id) {
  const link = getProductShareUrl(id);
  const isShared = await Share.share({ message: link }).then(
    (result) => result?.action === Share.sharedAction,
    () => false,
  );
  if (isShared) return;
  await setStringAsync(link);
  flashMessageShowSuccess(translate('store.linkCopied'));
}

/** Tells the store how long a product was looked at, and how far down. Gives what its scroll view needs. */
export function useViewStatistics(id: Id, isShown: boolean) {
  /** s that the server does not know of yet */
  const unsent = useRef(0);
  /** percent */
  const furthest = useRef(0);
  useFocusEffect(
    useCallback(() => {
      if (!isShown) return;
      const start = Date.now();
      return () => {
        unsent.current += Math.floor((Date.now() - start) / 1000);
        const time_view = unsent.current;
        const user = currentUser();
        if (time_view < 1 || !user) return;
        sendStatistic({
          user_id: user.id,
          data_id: id,
          type: '1',
          time_entry: formatDate(new Date(start), 'YYYY-MM-DD HH:mm:ss'),
          time_view,
          complete: furthest.current,
        }).then(
          () => {
            unsent.current -= time_view;
          },
          // It is sent with the next one.
          () => {},
        );
      };
    }, [id, isShown]),
  );
  return useCallback(({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentSize, layoutMeasurement, contentOffset } = nativeEvent;
    const range = contentSize.height - layoutMeasurement.height;
    const percent = range > 0 ? Math.round((contentOffset.y / range) * 100) : 0;
    furthest.current = Math.min(100, Math.max(furthest.current, percent));
  }, []);
}
