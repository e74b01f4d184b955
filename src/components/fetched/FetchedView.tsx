import { type ReactElement, type ReactNode, useState } from 'react';
import { type RefreshControlProps, ScrollView, View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { AppButton } from '../buttons/AppButton';
import { TextButton } from '../buttons/TextButton';
import { ImageRegistry } from '../pictures/ImageRegistry';
import { TextView } from '../TextView';
import { LoadingView } from './LoadingView';
import { Message } from './Message';
import { PullToRefresh } from './PullToRefresh';
import { type Fetched, useDrawn } from './useFetched';

interface NoEntriesProps {
  of: Fetched<unknown>;
  /** says that there is nothing, when that is known */
  text?: string | ReactElement;
  /** it stands among other things, and does not fill the screen */
  isPart?: boolean;
}

/** What stands where nothing is to be seen: a sign while it is awaited, why it did not come, or that there is none. */
export function NoEntries({ of, text, isPart = false }: NoEntriesProps) {
  const styles = useStyles();
  const { data, failure, isLoading, reload } = of;
  if (data !== null)
    return typeof text === 'string' ? <Message picture={ImageRegistry.noData} text={text} /> : text;
  if (isLoading)
    return (
      <LoadingView
        size={isPart ? 'small' : 'large'}
        style={isPart ? styles.waiting : styles.fill}
        aria-label={translate('loading')}
      />
    );
  const reason = failure ?? translate('error_load_data');
  if (isPart) return <NotTold text={reason} onReload={reload} />;
  return (
    <Message picture={ImageRegistry.noNetwork} text={reason}>
      <AppButton text={translate('retry')} onPress={reload} />
    </Message>
  );
}

interface FetchedViewProps<T> extends Pick<NoEntriesProps, 'isPart'> {
  of: Fetched<T>;
  /** Says that a known list has no entries. A list that has more to show draws `NoEntries` itself. */
  empty?: string | ReactElement;
  /** Draws what is known. A list takes `refreshControl` for its own, so that it can be pulled down. */
  children: (data: T, refreshControl: ReactElement<RefreshControlProps>) => ReactNode;
}

/**
 * Draws what somebody else knows: a sign while it is awaited, the thing itself, a word that it may be old, or why
 * it is not there; the last two with a button that asks again.
 */
export function FetchedView<T>(props: FetchedViewProps<T>) {
  const { empty, isPart = false, children } = props;
  const styles = useStyles();
  const of = useDrawn(props.of);
  const { data, isLoading, reload } = of;
  const refreshControl = usePull(reload);
  const isEmpty = empty !== undefined && Array.isArray(data) && data.length === 0;
  const nothing = <NoEntries of={of} text={empty} isPart={isPart} />;
  const filled =
    isPart || (data === null && isLoading) ? (
      nothing
    ) : (
      <ScrollView contentContainerStyle={styles.page} refreshControl={refreshControl}>
        {nothing}
      </ScrollView>
    );
  if (data === null) return filled;
  const content = (
    <>
      <OldNews of={of} />
      {isEmpty ? filled : children(data, refreshControl)}
    </>
  );
  return isPart ? content : <View style={styles.fill}>{content}</View>;
}

/** Says of what is shown that it may be old, when the last question was in vain. */
export const OldNews = ({ of: { data, failure, reload } }: Pick<NoEntriesProps, 'of'>) =>
  data === null || failure === null ? null : (
    <NotTold text={translate('fetched.old')} onReload={reload} />
  );

/** Turns only for somebody who has pulled: a list that is brought up to date by itself stays quiet. */
export function usePull(reload: () => Promise<unknown>): ReactElement<RefreshControlProps> {
  const [isPulled, setPulled] = useState(false);
  const pull = async () => {
    setPulled(true);
    await reload();
    setPulled(false);
  };
  return <PullToRefresh refreshing={isPulled} onRefresh={() => void pull()} />;
}

/** One line: what is not known, and a button that asks again. */
function NotTold({ text, onReload }: { text: string; onReload: () => Promise<void> }) {
  const styles = useStyles();
  return (
    <View role="status" style={styles.line}>
      <TextView text={text} style={styles.text} />
      <TextButton text={translate('retry')} onPress={onReload} textStyle={styles.again} />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  fill: { flex: 1 },
  page: { flexGrow: 1 },
  waiting: { minHeight: 48 },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.l,
    backgroundColor: palette.item,
  },
  text: { flex: 1, fontSize: fontSize.small, color: palette.textSubTitle },
  again: { fontWeight: fontWeight.bold, color: palette.main },
}));
