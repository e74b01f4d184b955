import Svg, { Path, Rect } from 'react-native-svg';
import { useTheme } from '../app/theme/theme';

/** The brand's sign: a house whose door is a switch. */
export function BrandMark({ size }: { size: number }) {
  const palette = useTheme();
  return (
    <Svg width={size} height={size} viewBox="0 0 96 96" aria-hidden>
      <Rect width={96} height={96} rx={24} fill={palette.main} />
      <Path
        d="M22 46 L48 24 L74 46 V70 a4 4 0 0 1 -4 4 H26 a4 4 0 0 1 -4 -4 Z"
        fill="none"
        stroke={palette.onMain}
        strokeWidth={6}
        strokeLinejoin="round"
        strokeLinecap="round"
      />
      <Rect x={34} y={50} width={28} height={14} rx={7} fill={palette.onMain} />
      <Rect x={50} y={52.5} width={9} height={9} rx={4.5} fill={palette.main} />
    </Svg>
  );
}
