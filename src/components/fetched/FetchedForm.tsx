import { type ReactNode, useDeferredValue, useState } from 'react';
import { ScreenFrame } from '../pages/ScreenFrame';
import { FetchedView } from './FetchedView';
import type { Fetched } from './useFetched';

interface FetchedFormProps<T> {
  /** of the screen, until the form brings its own */
  title: string;
  of: Fetched<T>;
  /** Draws the form, with its own frame. What is told later does not change it. */
  children: (data: T) => ReactNode;
}

/**
 * A screen on which somebody changes what is kept elsewhere. The form comes with the present values: without them
 * it would overwrite what nobody has seen.
 */
export function FetchedForm<T>({ title, of, children }: FetchedFormProps<T>) {
  const [isOpen, setOpen] = useState(false);
  const { data, isLoading } = of;
  // What was known before may have been changed by others: the newest word counts, if there is one.
  if (!isOpen && !isLoading && data !== null) setOpen(true);
  // It is drawn in small pieces, as `FetchedView` does.
  const isDrawn = useDeferredValue(isOpen);
  if (isDrawn && data !== null) return children(data);
  return (
    <ScreenFrame title={title}>
      <FetchedView of={{ ...of, data: null, isLoading: isLoading || data !== null }}>
        {() => null}
      </FetchedView>
    </ScreenFrame>
  );
}
