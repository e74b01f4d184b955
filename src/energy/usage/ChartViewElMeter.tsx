import { View } from 'react-native';
import { formatSmartNumber } from '../../app/helpers/values';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { Message } from '../../components/fetched/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { LineChart } from '../../components/pictures/LineChart';
import { chartOf, type Series, type Usage } from './usage';

export const CHART_HEIGHT = 240;

interface ChartProps {
  usage: Usage;
  series: Series;
}

/** Energy used over time, by one meter or both, or produced by solar panels. */
export function ChartViewElMeter({ usage, series }: ChartProps) {
  const palette = useTheme();
  const { points, axis } = chartOf(usage, series);
  if (points.length === 0)
    return (
      <View style={{ height: CHART_HEIGHT }}>
        <Message picture={ImageRegistry.noData} text={translate('dataEmpty')} />
      </View>
    );
  const values = points.map(({ value }) => value);
  const sum = values.reduce((total, value) => total + value, 0);
  return (
    <LineChart
      points={points}
      axis={axis}
      color={palette.main}
      unit=" kWh"
      height={CHART_HEIGHT}
      startsAtZero
      formatValue={formatSmartNumber}
      aria-label={translate('energy.used', { power: formatSmartNumber(sum) })}
    />
  );
}
