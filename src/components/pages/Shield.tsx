import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/** ms within which phones take two taps for one double tap */
const DOUBLE_TAP = 300;

/**
 * Lies over what has just opened, and takes the second tap of those who tap twice: it was meant for what was there
 * before, and could switch on a heater or buy something.
 */
export function Shield() {
  const [isUp, setUp] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setUp(false), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, []);
  return isUp ? <View testID="shield" style={StyleSheet.absoluteFill} /> : null;
}
