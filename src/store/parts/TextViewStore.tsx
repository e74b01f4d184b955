import { moderated } from '../../components/scale';
import { TextView, type TextViewProps } from '../../components/TextView';

/** The texts of the store grow with the screen. */
export const TextViewStore = ({
  size = 13,
  style,
  ...props
}: TextViewProps & { size?: number }) => (
  <TextView {...props} style={[{ fontSize: moderated(size) }, style]} />
);
