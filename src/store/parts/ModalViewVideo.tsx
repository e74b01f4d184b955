import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { Layer } from '../../components/dialogs/Layer';
import { BarButton } from '../../components/pages/BarButton';
import { WebPlayer } from './WebPlayer';

interface ModalViewVideoProps {
  /** the address of the file; nothing hides the viewer */
  video: string;
  onClose: () => void;
}

/** Browsers play a bare file once, and on some phones only after a tap. */
const pageOf = (video: string) =>
  `data:text/html;charset=utf-8,${encodeURIComponent(
    `<meta name="viewport" content="width=device-width"><body style="margin:0;background:#101412"><video src="${encodeURI(
      video,
    ).replace(/"/g, '%22')}" autoplay loop controls playsinline style="width:100%;height:100vh">`,
  )}`;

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
          {video ? <WebPlayer address={pageOf(video)} style={styles.video} /> : null}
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
