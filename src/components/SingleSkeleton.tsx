import { useTheme } from '../app/theme/theme';
import { SkeletonShape } from './pictures/SkeletonShape';

interface SingleSkeletonProps {
  width: number;
  height: number;
  borderRadius?: number;
}

export const SingleSkeleton = ({ width, height, borderRadius = 15 }: SingleSkeletonProps) => (
  <SkeletonShape
    width={width}
    height={height}
    borderRadius={borderRadius}
    color={useTheme().imgTemplate}
  />
);
