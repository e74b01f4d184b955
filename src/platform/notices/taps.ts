import * as Notifications from 'expo-notifications';

/**
 * Reports each tapped notice once, the one that launched the app included: depending on the phone that one
 * comes as an event, as the last response, or as both.
 */
export function onNoticeTapped(
  listener: (response: Notifications.NotificationResponse, isLaunch: boolean) => void,
) {
  const launch = Notifications.getLastNotificationResponse();
  const launchId = launch?.notification.request.identifier;
  if (launch) listener(launch, true);
  return Notifications.addNotificationResponseReceivedListener((response) => {
    if (response.notification.request.identifier !== launchId) listener(response, false);
  });
}
