import { useCallback, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { formatDate } from '../../app/helpers/dates';
import { urlGameWidthRewards } from '../../app/server/urls';
import { myToken } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import AutoHeightWebView from '../../components/html/AutoHeightWebView';
import { LoadingView } from '../../components/LoadingView';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import {
  getListPrizeCodes,
  type PrizeCodeRecord,
  VALUE_GET_ALL_CODE_GAME_WITH_REWARDS,
} from './prizes';

/** far more codes than anybody has */
const MOST = 200;

/** All codes with which the person takes part in the lucky draw, and its rules. */
export function GameWithRewardScreen() {
  const styles = useStyles();
  const [active, setActive] = useState<PrizeCodeRecord[]>([]);
  const [past, setPast] = useState<PrizeCodeRecord[]>([]);
  const [isLoading, setLoading] = useState(true);

  const fetchCodes = useCallback(async () => {
    try {
      const token = myToken();
      const { data } = await getListPrizeCodes(
        token,
        MOST,
        1,
        VALUE_GET_ALL_CODE_GAME_WITH_REWARDS,
      );
      setActive(data?.active?.data ?? []);
      setPast(data?.noactive?.data ?? []);
    } catch {
      // What was known before stays; pulling the page down tries again.
    }
    setLoading(false);
  }, []);
  useEffect(() => {
    void fetchCodes();
  }, [fetchCodes]);

  return (
    <ScreenFrame title={translate('gameWithRewards')}>
      {isLoading ? (
        <LoadingView style={styles.loading} />
      ) : (
        <ScrollView
          contentContainerStyle={styles.page}
          refreshControl={<PullToRefresh refreshing={false} onRefresh={fetchCodes} />}
        >
          <TextView role="heading" text={translate('winningCodeText')} style={styles.heading} />
          {active.length + past.length === 0 ? (
            <TextView text={translate('notWinningCodeText')} style={styles.none} />
          ) : null}
          <Codes codes={active} isActive />
          {active.length && past.length ? <View style={styles.line} /> : null}
          <Codes codes={past} />
          <View style={styles.rules}>
            <AutoHeightWebView address={urlGameWidthRewards} title={translate('prizeRules')} />
          </View>
        </ScrollView>
      )}
    </ScreenFrame>
  );
}

/** Two cards above each other, and further ones to the side. */
function Codes({ codes, isActive = false }: { codes: PrizeCodeRecord[]; isActive?: boolean }) {
  const styles = useStyles();
  if (!codes.length) return null;
  const columns = Array.from({ length: Math.ceil(codes.length / 2) }, (_, at) =>
    codes.slice(at * 2, at * 2 + 2),
  );
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.row}
    >
      {columns.map((pair) => (
        <View key={pair[0]?.id} style={styles.column}>
          {pair.map(({ id, prize_code, created_at, lottery_date }) => (
            <View key={id} style={[styles.card, isActive && styles.cardActive]}>
              <TextView
                selectable
                text={prize_code}
                style={[styles.code, isActive && styles.onActive]}
              />
              <TextView
                text={`${translate('activationDate')}: ${formatDate(created_at, 'DD/MM/YYYY')}`}
                style={[styles.date, isActive && styles.onActive]}
              />
              <TextView
                text={`${translate('lotteryDate')}: ${formatDate(lottery_date, 'DD/MM/YYYY')}`}
                style={[styles.date, isActive && styles.onActive]}
              />
            </View>
          ))}
        </View>
      ))}
    </ScrollView>
  );
}

const useStyles = makeStyles((palette) => ({
  loading: { flex: 1 },
  page: { paddingVertical: space.l, gap: space.m },
  heading: {
    paddingHorizontal: space.l,
    fontSize: fontSize.subtitle,
    fontWeight: fontWeight.bold,
    color: palette.textTitle,
  },
  none: { paddingHorizontal: space.l, fontSize: fontSize.body, color: palette.textSubTitle },
  row: { paddingHorizontal: space.l, gap: space.m },
  column: { gap: space.m },
  line: { height: 1, marginHorizontal: space.l, backgroundColor: palette.bgSwitchBg },
  card: {
    alignItems: 'center',
    gap: space.xs,
    padding: space.l,
    borderRadius: radius.l,
    backgroundColor: palette.bgValueDevice,
  },
  cardActive: { backgroundColor: palette.main },
  code: { fontSize: fontSize.subtitle, fontWeight: fontWeight.bold, color: palette.textTitle },
  date: { fontSize: fontSize.small, color: palette.textSubTitle },
  onActive: { color: palette.onMain },
  rules: {
    margin: space.l,
    overflow: 'hidden',
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
}));
