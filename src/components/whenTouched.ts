/** Props of a view. They call a function at the start of every touch, which then continues as usual. */
export const whenTouched = (act: () => void) => ({
  onStartShouldSetResponderCapture() {
    act();
    return false;
  },
});
