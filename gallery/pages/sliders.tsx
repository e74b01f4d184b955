import { useState } from 'react';
import { useTheme } from '../../src/app/theme/theme';
import { CustomSlider } from '../../src/components/pickers/CustomSlider';
import { DualSliderControl } from '../../src/components/pickers/DualSliderControl';
import { SliderFanControl } from '../../src/components/pickers/SliderFanControl';
import { TextView } from '../../src/components/TextView';
import { Case } from '../Case';

export default function Sliders() {
  const palette = useTheme();
  const [speed, setSpeed] = useState(40);
  const [shown, setShown] = useState(40);
  return (
    <>
      <Case title="SliderFanControl">
        <TextView text={`${shown} %`} style={{ fontSize: 28, textAlign: 'center' }} />
        <SliderFanControl
          aria-label="Speed"
          theme={palette}
          value={speed}
          onValueChange={setShown}
          onValueChangeFinish={(value) => {
            if (value === undefined) return;
            setSpeed(value);
            setShown(value);
          }}
        />
      </Case>
      <Case title="DualSliderControl">
        <DualSliderControl
          theme={palette}
          brightnessValue={70}
          colorTempValue={20}
          colorTempIcon="palette-outline"
        />
      </Case>
      <Case title="CustomSlider">
        <CustomSlider
          aria-label="Level"
          theme={palette}
          min={0}
          max={4}
          value={1}
          sliderLength={240}
          icon="wind"
        />
      </Case>
    </>
  );
}
