import { useWindowDimensions } from 'react-native';
import { VideoSitePlayer } from '../../store/parts/VideoSitePlayer';
import { WebPlayer } from '../../store/parts/WebPlayer';
import type { VideoBlockRecord } from '../records';
import { videoIdOf } from './values';

/** A video from edge to edge. */
export function VideoBlock({ block }: { block: VideoBlockRecord }) {
  const { width } = useWindowDimensions();
  const address = block.items?.[0]?.item_data?.url;
  if (!address) return null;
  const style = { flex: 0, width, height: (width * 9) / 16 };
  const id = videoIdOf(address);
  if (id) return <VideoSitePlayer link={`https://youtu.be/${id}`} style={style} />;
  // Whatever else it is, it comes from the web and nowhere else.
  if (!/^https?:/i.test(address)) return null;
  return <WebPlayer address={address} style={style} />;
}
