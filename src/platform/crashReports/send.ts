import { phoneInfo } from '../phoneInfo';
import type { CrashReports } from './types';
import { withoutSecrets } from './withoutSecrets';

export const report: CrashReports['report'] = (address, message) => {
  if (!address) return;
  const { appId, appVersion, systemName, systemVersion } = phoneInfo;
  const system = `${systemName} ${systemVersion}`;
  const sending = fetch(address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ message: withoutSecrets(message), appId, appVersion, system }),
  });
  // Reporting this failure would fail as well.
  sending.then(undefined, () => {});
};
