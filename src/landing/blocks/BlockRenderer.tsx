import type { LandingBlock } from '../records';
import { ImageBlock } from './ImageBlock';
import { ProductBlock } from './ProductBlock';
import { VideoBlock } from './VideoBlock';

/** A block of a landing page; kinds that this version does not know take no room. */
export function BlockRenderer({ block }: { block?: LandingBlock | null }) {
  switch (block?.block_type) {
    case 'image':
      return <ImageBlock block={block} />;
    case 'video':
      return <VideoBlock block={block} />;
    case 'product':
      return <ProductBlock block={block} />;
    default:
      return null;
  }
}
