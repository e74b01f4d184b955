import { Text, type TextProps } from 'react-native';
import { openAddress } from '../../app/openAddress';

const LINK = /(https?:\/\/\S+)/;

interface LinkedTextProps extends TextProps {
  text: string;
  linkColor: string;
}

/** A text whose links can be opened. */
export const LinkedText = ({ text, linkColor, ...props }: LinkedTextProps) => (
  <Text allowFontScaling={false} {...props}>
    {text.split(LINK).map((part, at) =>
      // The links stand at every other place.
      at % 2 === 0 ? (
        part
      ) : (
        <Text
          // biome-ignore lint/suspicious/noArrayIndexKey: a part is its place in the text
          key={at}
          role="link"
          onPress={() => void openAddress(part)}
          style={{ color: linkColor, textDecorationLine: 'underline' }}
        >
          {part}
        </Text>
      ),
    )}
  </Text>
);
