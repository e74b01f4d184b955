import * as ExpoHaptics from 'expo-haptics';
import { ignoreFailure } from '../ignoreFailure';
import type { Haptics } from './types';

export const haptics = {
  tap: () =>
    void ExpoHaptics.impactAsync(ExpoHaptics.ImpactFeedbackStyle.Medium).catch(ignoreFailure),
} satisfies Haptics;
