import { useTheme } from '../../app/theme/theme';
import { SkeletonShape, type SkeletonShapeProps } from '../pictures/SkeletonShape';

type SingleSkeletonProps = Pick<SkeletonShapeProps, 'width' | 'height' | 'borderRadius'>;

export const SingleSkeleton = ({ width, height, borderRadius = 15 }: SingleSkeletonProps) => (
  <SkeletonShape
    width={width}
    height={height}
    borderRadius={borderRadius}
    color={useTheme().imgTemplate}
  />
);
