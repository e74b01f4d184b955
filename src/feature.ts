import type { AutomationShelf } from './automation/shelf';
import type { DeviceManifest } from './device/manifest';

/**
 * All the ways in which a feature extends the app: those that `app/manifest.ts` and `device/manifest.ts` list, and
 * what is below. Each feature has one manifest, `feature.ts`, and one line in `features.ts`; nothing is registered
 * by a module merely being loaded.
 */
export interface Feature extends DeviceManifest {
  /** what works by itself beside the automations, for their tab */
  automationShelf?: AutomationShelf;
}
