import { useWindowDimensions } from 'react-native';
import { VideoSitePlayer } from '../../store/parts/VideoSitePlayer';
import { WebPlayer } from '../../store/parts/WebPlayer';
import type { VideoBlockRecord } from '../records';
import { videoIdOf } from './values';

/** A full-width video. */
export function VideoBlock({ block }: { block: VideoBlockRecord }) {
  const { width } = useWindowDimensions();
  const address = block.items?.[0]?.item_data?.url;
  if (!address) return null;
  const style = { flex: 0, width, height: (width * 9) / 16 };
  const id = videoIdOf(address);
  if (id) return <VideoSitePlayer link={`https://youtu.be/${id}`} style={style} />;
  // Only load web addresses.
  if (!/^https?:/i.test(address)) return null;
  return <WebPlayer address={address} style={style} />;
}
