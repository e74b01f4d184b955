import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { showAlert } from '../../app/alert';
import { NOTIFY_APP_UPDATE } from '../../app/constants/notices';
import { getBuildNumber, isIos } from '../../app/helpers/phone';
import { isTextEmpty } from '../../app/helpers/values';
import { openAddress } from '../../app/openAddress';
import { openWifiSetting } from '../../app/permissions';
import type { Numeric } from '../../app/records';
import { updateListBannerNotify } from '../../app/slices/notices';
import { appStore, type RootState, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { NotifyBanner } from '../../components/notices/NotifyBanner';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';

/** The phone has no internet; a tap leads to its Wi-Fi settings. */
export function NotifyInternet() {
  const palette = useTheme();
  return (
    <NotifyBanner
      image={ImageRegistry.setting}
      iconSize={20}
      text={translate('noNetWork')}
      onPress={openWifiSetting}
      style={[styles.strip, { backgroundColor: palette.red }]}
    />
  );
}

interface PublishedApp {
  message?: string;
  link?: string;
  last_version?: Numeric;
  version_smaller_requite_update?: Numeric;
}

/** The newest version for this sort of phone. */
const publishedApp = ({ initAppData }: RootState): PublishedApp | undefined =>
  (initAppData?.[isIos ? 'ios' : 'android'] as PublishedApp | undefined) ??
  initAppData ??
  undefined;

/** Tells of a newer version among the notices, and asks for it when this one works no longer. */
export function NotifyAppVersion() {
  const { message, link = '', ...published } = useAppSelector(publishedApp) ?? {};
  // Each start of the home screen brings a new list of notices.
  const isTold = useAppSelector(({ setting }) =>
    setting.bannerNotify.some(({ type }) => type === NOTIFY_APP_UPDATE),
  );
  const build = Number(getBuildNumber());
  const isNewer = !isTextEmpty(message) && Number(published.last_version) > build;
  const isForced = isNewer && Number(published.version_smaller_requite_update) > build;
  useEffect(() => {
    if (isNewer && !isTold)
      appStore.dispatch(updateListBannerNotify({ type: NOTIFY_APP_UPDATE, text: message, link }));
  }, [isNewer, isTold, message, link]);
  useEffect(() => {
    if (!isForced) return;
    showAlert({
      title: message ?? '',
      cancelable: false,
      buttons: [{ text: translate('update'), onPress: () => openAddress(link) }],
    });
  }, [isForced, message, link]);
  return null;
}

/** What the maker has to say to agencies. */
export function NotifyAgent() {
  const palette = useTheme();
  const message = useAppSelector(({ initAppData }) => initAppData?.accountAgency?.message);
  if (!message) return null;
  return (
    <NotifyBanner
      icon="alert-box"
      iconSize={20}
      text={message}
      style={[styles.strip, { backgroundColor: palette.textWarning }]}
    />
  );
}

const styles = StyleSheet.create({ strip: { marginTop: space.s, borderRadius: radius.m } });
