import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { KEY_VIEW_CHART_ELECTRIC_METER_1 } from '../../app/constants/energy';
import { formatDate } from '../../app/helpers/dates';
import { formatMoney } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { LoadingView } from '../../components/LoadingView';
import { PullToRefresh } from '../../components/PullToRefresh';
import { CalendarPickerModal } from '../../components/pickers/CalendarPickerModal';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { DayButtons, type Edge } from '../usage/DayButtons';
import { ChartViewElMeter } from '../usage/UsageStatistics';
import { useUsage } from '../usage/useUsage';

/** What a breaker has counted between any two days. */
export const SettingAtmElectricalScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <UsedBetween device={device} />}</IfDevice>
);

const today = () => formatDate(new Date(), 'YYYY-MM-DD');

function UsedBetween({ device }: { device: DeviceRecord }) {
  const palette = useTheme();
  const styles = useStyles();
  const [days, setDays] = useState(() => ({ start: today(), end: today() }));
  const [query, setQuery] = useState(days);
  const [round, setRound] = useState(0);
  const [asked, setAsked] = useState<Edge>();
  const { usage, isLoading } = useUsage(device.root_id, query, round);
  const search = () => {
    setQuery(days);
    setRound((count) => count + 1);
  };
  return (
    <ScreenFrame title={translate('ATM.electricUsed')}>
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={<PullToRefresh refreshing={false} onRefresh={search} />}
      >
        <View style={styles.row}>
          <DayButtons days={days} onPress={setAsked} />
          <Touch aria-label={translate('search')} onPress={search} style={styles.search}>
            <IconView icon="magnify" iconColor={palette.onMain} iconStyle={styles.icon} />
          </Touch>
        </View>
        <View style={styles.card}>
          <TextView text={translate('ATM.sum')} style={styles.date} />
          <TextView text={`${usage?.total_power ?? 0} kWh`} style={styles.power} />
          <TextView text={`${formatMoney(usage?.total_price ?? 0)} VND`} style={styles.money} />
        </View>
        <View style={styles.card}>
          {isLoading ? (
            <LoadingView style={{ height: 240 }} />
          ) : (
            <ChartViewElMeter usage={usage} series={KEY_VIEW_CHART_ELECTRIC_METER_1} />
          )}
        </View>
      </ScrollView>
      <CalendarPickerModal
        isVisible={!!asked}
        setIsVisible={() => setAsked(undefined)}
        initialDate={asked && days[asked]}
        onValueChange={(day) => asked && setDays({ ...days, [asked]: day })}
      />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { gap: space.m, padding: space.l, paddingBottom: space.xxl },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  date: { fontSize: fontSize.body, fontWeight: fontWeight.bold },
  search: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: TOUCH / 2,
    backgroundColor: palette.main,
  },
  icon: { margin: 0 },
  card: { padding: space.m, borderRadius: radius.l, backgroundColor: palette.item },
  power: { fontSize: fontSize.headline, fontWeight: fontWeight.heavy },
  money: { fontSize: fontSize.body, fontWeight: fontWeight.bold, color: palette.red },
}));
