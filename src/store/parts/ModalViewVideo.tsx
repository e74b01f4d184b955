import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { Layer } from '../../components/Layer';
import { WebView } from '../../platform/webView';

interface ModalViewVideoProps {
  /** the address of the file; nothing hides the viewer */
  video: string;
  onClose: () => void;
}

/** A video on the whole screen, in the player that the phone's browser has. */
export function ModalViewVideo({ video, onClose }: ModalViewVideoProps) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <Layer
      isVisible={!!video}
      onClose={onClose}
      label={translate('store.playVideo')}
      veil="#101412"
    >
      {() => (
        <View style={[styles.frame, { paddingTop: top, paddingBottom: bottom }]}>
          <View style={styles.close}>
            <BarButton
              icon="close"
              iconSize={30}
              color="#FFFFFF"
              label={translate('close')}
              onPress={onClose}
            />
          </View>
          {video ? (
            <WebView address={video} title={translate('store.playVideo')} style={styles.video} />
          ) : null}
        </View>
      )}
    </Layer>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  close: { alignItems: 'flex-end', paddingRight: space.s },
  video: { flex: 1, backgroundColor: '#101412' },
});
