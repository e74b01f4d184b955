import type { ComponentProps } from 'react';
import { Path, Svg } from 'react-native-svg';
import { logo } from '../../app/drawings/logo';
import type { SvgDrawing } from '../../app/drawings/svg';
import { useTheme } from '../../app/theme/theme';

export function Logo({ width = 96, height = width, style }: ComponentProps<SvgDrawing>) {
  const palette = useTheme();
  return (
    <Svg width={width} height={height} viewBox="0 0 96 96" style={style} aria-hidden>
      <Path d={logo.ground} fill={palette.main} />
      <Path
        d={logo.house}
        fill="none"
        stroke={palette.onMain}
        strokeWidth={6}
        strokeLinejoin="round"
      />
      <Path d={logo.switch} fill={palette.onMain} fillRule="evenodd" />
    </Svg>
  );
}
