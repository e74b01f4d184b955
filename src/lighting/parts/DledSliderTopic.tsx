import { useState } from 'react';
import { DLED_DEFAULT_VALUE } from '../../app/constants/lighting';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import type { Light } from '../commands';
import { LightSlider } from './LightSlider';

/** What is drawn of a light: its name, its icon, and the colours from 0 to 100. */
export function useLook(light: Light) {
  const palette = useTheme();
  return light === 'brightness'
    ? ({
        label: translate('DriverLed.brightness'),
        icon: 'brightness-6',
        gradientColors: [palette.sliderBrightStart, palette.sliderBrightEnd],
      } as const)
    : ({
        label: translate('DriverLed.warmth'),
        icon: 'thermometer',
        gradientColors: [palette.sliderWarnthEnd, palette.sliderWarmhtStart],
      } as const);
}

interface DledSliderTopicProps {
  light: Light;
  initValue?: number;
  /** without a value the light stays as it is */
  isOptional?: boolean;
  /** told once the finger has left the slider */
  setValue: (value: number) => void;
  miniumValue?: number;
  width?: number;
}

/** Chooses the light of a scene or an alarm. It sends nothing. */
export function DledSliderTopic(props: DledSliderTopicProps) {
  const { light, initValue, isOptional, setValue, miniumValue = 0, width } = props;
  const look = useLook(light);
  const [given, setGiven] = useState(initValue);
  const [shown, setShown] = useState(initValue ?? (isOptional ? undefined : DLED_DEFAULT_VALUE));
  if (initValue !== given) {
    setGiven(initValue);
    if (initValue !== undefined) setShown(initValue);
  }
  return (
    <LightSlider
      {...look}
      width={width}
      value={shown}
      minLimit={miniumValue}
      onChange={(value) => setShown(Math.max(value, miniumValue))}
      onFinish={(value) => {
        setShown(value);
        setValue(value);
      }}
    />
  );
}
