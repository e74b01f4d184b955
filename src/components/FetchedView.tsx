import { type ReactElement, type ReactNode, useState } from 'react';
import { type RefreshControlProps, ScrollView, View } from 'react-native';
import { translate } from '../app/texts/translate';
import { makeStyles } from '../app/theme/theme';
import { fontSize, fontWeight, space } from '../app/theme/tokens';
import { AppButton } from './AppButton';
import { LoadingView } from './LoadingView';
import { Message } from './Message';
import { PullToRefresh } from './PullToRefresh';
import { ImageRegistry } from './pictures/ImageRegistry';
import { TextButton } from './TextButton';
import { TextView } from './TextView';
import type { Fetched } from './useFetched';

interface FetchedViewProps<T> {
  of: Fetched<T>;
  /** Says that a known list has no entries. A list that has more to show then draws that itself. */
  empty?: string | ReactElement;
  /** it stands among other things, and neither fills the screen nor scrolls */
  isPart?: boolean;
  /** Draws what is known. A list takes `refreshControl` for its own, so that it can be pulled down. */
  children: (data: T, refreshControl: ReactElement<RefreshControlProps>) => ReactNode;
}

/**
 * Draws what somebody else knows: a sign while it is awaited, the thing itself, a word that it may be old, or why
 * it is not there; the last two with a button that asks again.
 */
export function FetchedView<T>({ of, empty, isPart = false, children }: FetchedViewProps<T>) {
  const styles = useStyles();
  const { data, failure, isLoading, reload } = of;
  const [isPulled, setPulled] = useState(false);
  const pull = async () => {
    setPulled(true);
    await reload();
    setPulled(false);
  };
  const refreshControl = <PullToRefresh refreshing={isPulled} onRefresh={pull} />;
  const fill = (content: ReactNode) =>
    isPart ? (
      content
    ) : (
      <ScrollView contentContainerStyle={{ flexGrow: 1 }} refreshControl={refreshControl}>
        {content}
      </ScrollView>
    );

  if (data === null && !isLoading) {
    const text = failure ?? translate('error_load_data');
    return isPart ? (
      <NotTold text={text} onReload={reload} />
    ) : (
      fill(
        <Message picture={ImageRegistry.noNetwork} text={text}>
          <AppButton text={translate('retry')} onPress={reload} />
        </Message>,
      )
    );
  }
  if (data === null)
    return (
      <LoadingView
        size={isPart ? 'small' : 'large'}
        style={isPart ? styles.waiting : styles.fill}
        aria-label={translate('loading')}
      />
    );
  const isEmpty = empty !== undefined && Array.isArray(data) && data.length === 0;
  const shown = isEmpty
    ? fill(
        typeof empty === 'string' ? <Message picture={ImageRegistry.noData} text={empty} /> : empty,
      )
    : children(data, refreshControl);
  const old =
    failure === null ? null : <NotTold text={translate('fetched.old')} onReload={reload} />;
  if (isPart)
    return (
      <>
        {old}
        {shown}
      </>
    );
  return (
    <View style={styles.fill}>
      {old}
      {shown}
    </View>
  );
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
