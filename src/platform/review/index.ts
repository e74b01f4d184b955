import { requireOptionalNativeModule } from 'expo';
import type { Review } from './types';

interface StoreReview {
  isAvailableAsync(): Promise<boolean>;
  requestReview(): Promise<void>;
}
/** The native part of the package expo-store-review. A build without it asks nobody. */
const native = requireOptionalNativeModule<StoreReview>('ExpoStoreReview');

export const review = {
  isAvailable: async () => (await native?.isAvailableAsync()) ?? false,
  request: async () => native?.requestReview(),
} satisfies Review;
