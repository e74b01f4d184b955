import {
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../IconView';
import { TextView } from '../TextView';
import { Touch } from '../Touch';
import { Pages, type PagesHandle } from './Pages';

export const FIRST_TAB = 'FIRST_TAB';
export const SECOND_TAB = 'SECOND_TAB';
export type TabName = typeof FIRST_TAB | typeof SECOND_TAB;

export interface TwoTabHandle {
  /** as a tap on the tab's title */
  switchTab: (tab: TabName) => void;
}

interface TwoTabViewProps {
  ref?: Ref<TwoTabHandle>;
  titleFirstTab?: string;
  titleSecondTab?: string;
  /** stands behind the first title; null until it is known */
  countFirstTab?: number | null;
  countSecondTab?: number | null;
  renderFirstTab: () => ReactNode;
  renderSecondTab: () => ReactNode;
  currentTab?: TabName;
  /** Asked before the tab changes; false keeps the one that is shown. */
  setCurrentTab?: (tab: TabName) => boolean;
  /** the button behind the titles, an empty name for none */
  iconRight?: string;
  /** what a screen reader calls it */
  iconLabel?: string;
  onPressIcon?: () => void;
  showIconOnCurrentTab?: boolean;
  /** the pages can be swiped */
  scrollEnable?: boolean;
  /** above 0 a dot marks the first title */
  dotNotification?: number;
  keyboardShouldPersistTaps?: 'always' | 'handled' | 'never';
}

const TABS: readonly TabName[] = [FIRST_TAB, SECOND_TAB];

/** Two pages under their titles. */
export function TwoTabView(props: TwoTabViewProps) {
  const {
    currentTab = FIRST_TAB,
    setCurrentTab = () => true,
    iconRight = 'sort-descending',
  } = props;
  const { showIconOnCurrentTab = true, dotNotification = 0, scrollEnable = false } = props;
  const palette = useTheme();
  const styles = useStyles();
  const pager = useRef<PagesHandle>(null);
  const [selected, setSelected] = useState<TabName>(currentTab);

  const scrollTo = (tab: TabName, animated: boolean) =>
    pager.current?.scrollTo(TABS.indexOf(tab), animated);
  const switchTab = (tab: TabName) => {
    if (tab === selected || !setCurrentTab(tab)) return;
    scrollTo(tab, true);
    setSelected(tab);
  };
  useImperativeHandle(props.ref, () => ({ switchTab }));

  const follow = useEffectEvent((tab: TabName) => {
    if (tab === selected) return;
    setSelected(tab);
    scrollTo(tab, false);
  });
  useEffect(() => follow(currentTab), [currentTab]);

  const onSwipe = (page: number) => {
    const tab = TABS[page] ?? FIRST_TAB;
    if (setCurrentTab(tab)) setSelected(tab);
    else scrollTo(selected, true);
  };

  const title = (tab: TabName, text = '', count?: number | null) => (
    <Touch
      role="tab"
      aria-label={typeof count === 'number' ? `${text} (${count})` : text}
      aria-selected={tab === selected}
      onPress={() => switchTab(tab)}
      style={styles.tab}
    >
      <TextView
        text={text}
        numberOfLines={2}
        style={[styles.title, tab === selected && styles.selected]}
      />
      {count === undefined ? null : (
        <TextView
          text={count === null ? '' : `(${count})`}
          style={[styles.title, styles.count, tab === selected && styles.selected]}
        />
      )}
      {tab === FIRST_TAB && dotNotification > 0 ? <View style={styles.dot} /> : null}
      <View style={[styles.line, tab === selected && { backgroundColor: palette.main }]} />
    </Touch>
  );
  return (
    <View style={styles.frame}>
      <View role="tablist" style={styles.row}>
        {title(FIRST_TAB, props.titleFirstTab, props.countFirstTab)}
        {title(SECOND_TAB, props.titleSecondTab, props.countSecondTab)}
        {iconRight && showIconOnCurrentTab ? (
          <Touch
            aria-label={props.iconLabel ?? translate('sort')}
            onPress={props.onPressIcon}
            style={styles.button}
          >
            <IconView
              icon={iconRight}
              iconSize={isIpadOrTablet() ? 18 : 22}
              iconColor={palette.text}
              iconStyle={styles.icon}
            />
          </Touch>
        ) : // The other tab has it.
        iconRight ? (
          <View style={styles.button} />
        ) : null}
      </View>
      <Pages
        ref={pager}
        current={TABS.indexOf(selected)}
        canSwipe={scrollEnable}
        onSwipe={onSwipe}
        keyboardShouldPersistTaps={props.keyboardShouldPersistTaps}
        pages={[props.renderFirstTab(), props.renderSecondTab()]}
      />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  frame: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.m, gap: space.l },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 1,
    minWidth: TOUCH,
    minHeight: TOUCH,
    paddingVertical: space.s,
  },
  title: {
    flexShrink: 1,
    fontSize: fontSize.body,
    // The same for both: with its weight a title would change its width, and move the other one.
    fontWeight: fontWeight.bold,
    color: palette.textHind,
  },
  /** room for two digits, also before they are known */
  count: { flexShrink: 0, minWidth: 36, marginLeft: space.xs },
  selected: { color: palette.text },
  line: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 4,
    height: 3,
    borderRadius: radius.round,
  },
  dot: {
    width: 8,
    height: 8,
    marginLeft: space.xs,
    borderRadius: radius.round,
    backgroundColor: palette.btnRed,
  },
  button: {
    width: TOUCH,
    height: TOUCH,
    marginLeft: 'auto',
    alignItems: 'center',
    justifyContent: 'center',
  },
  icon: { margin: 0 },
}));
