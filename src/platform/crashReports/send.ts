import { phoneInfo } from '../phoneInfo';
import type { CrashReports } from './types';
import { withoutSecrets } from './withoutSecrets';

export const report: CrashReports['report'] = (address, message) => {
  if (!address) return;
  const { appId, appVersion, systemName, systemVersion } = phoneInfo;
  const system = `${systemName} ${systemVersion}`;
  fetch(address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ message: withoutSecrets(message), appId, appVersion, system }),
  }).catch(() => {});
};
