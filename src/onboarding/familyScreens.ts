import type { ScannedDevice } from '../bluetooth/newDevices';
import type { ConfigKind } from './common/adding';

interface CameraSetup {
  name?: string;
  item?: ConfigKind;
  isRegister?: boolean;
  deepLink?: { id: string; devType: string };
}

// The ways in which some families set up their devices themselves. Their names hold, whether or not the app has them.
declare module '../app/navigation/routes' {
  interface Routes {
    vizoConfig: CameraSetup | undefined;
    vizoQrConfig: CameraSetup | undefined;
    vizoLanConfig: { name?: string; item?: ConfigKind; nameDevice?: string } | undefined;
    apVizo: { item?: ConfigKind } | undefined;
    configCamera: { item?: ConfigKind } | undefined;
    navDledConfig: { device?: ScannedDevice } | undefined;
    navSmartLockConfig: { device: ScannedDevice };
    rivolockConfigScreen: undefined;
    configCameraCustomLink: undefined;
  }
}
