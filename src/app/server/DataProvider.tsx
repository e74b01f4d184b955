import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { appStore } from '../store';
import { queryClient } from './queryClient';

/** Gives components access to the store and the query cache. */
export const DataProvider = ({ children }: { children?: ReactNode }) => (
  <Provider store={appStore as never}>
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  </Provider>
);
