import { memo } from 'react';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { CustomSlider, type CustomSliderProps } from './CustomSlider';

type SliderFanControlProps = Pick<CustomSliderProps, 'theme'> &
  Partial<Omit<CustomSliderProps, 'minLimit' | 'showIcon'>>;

/** Slider for the speed of a fan: off, or 10 to 100 percent. */
export const SliderFanControl = memo((props: SliderFanControlProps) => (
  <CustomSlider
    min={0}
    max={100}
    sliderLength={0.8 * WIDTH_SCREEN}
    showProgress
    smoothAnimation
    canTurnOff
    {...props}
    minLimit={10}
    showIcon={false}
  />
));
