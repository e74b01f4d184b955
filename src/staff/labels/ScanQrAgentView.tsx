import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { space } from '../../app/theme/tokens';
import { CodeScanner } from '../../components/CodeScanner';
import { LoadingViewSmall } from '../../components/LoadingViewSmall';
import { MenuItem } from '../../components/MenuItem';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { AgencyPicture } from './AgencyPicture';
import { type Agency, addDeviceForAgent, deviceOfLabel } from './requests';

/** Every device whose label is scanned here goes to the agency. */
export function ScanQrAgentView({ route }: { route: { params: { ITEM: Agency } } }) {
  const agency = route.params.ITEM;
  const [rootId, setRootId] = useState('');
  const [isBusy, setBusy] = useState(false);

  const assign = async (code: string) => {
    setBusy(true);
    try {
      const id = await deviceOfLabel(code);
      setRootId(id);
      await addDeviceForAgent(agency, id);
      flashMessageShowSuccess('Gán thiết bị thành công!');
    } catch (error) {
      flashMessageShowError(error);
    }
    setBusy(false);
  };
  return (
    <ScreenFrame title="Quét QR">
      <ScrollView contentContainerStyle={styles.page}>
        <MenuItem
          left={<AgencyPicture agency={agency} size={70} />}
          text={agency.name}
          sub={agency.phone}
          right={isBusy ? <LoadingViewSmall /> : undefined}
        />
        {rootId ? <TextView text={`ID thiết bị: ${rootId}`} /> : null}
        <CodeScanner onCode={assign} style={styles.camera} />
      </ScrollView>
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  camera: { height: 400 },
  page: { padding: space.l, gap: space.l },
});
