import { equalVal } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { IconView } from '../../components/IconView';
import { ImageCache } from '../../components/pictures/ImageCache';
import { useFailedImage } from '../../components/pictures/useFailedImage';

interface IconOfCollectionProps {
  id: Numeric | undefined;
  width: number;
  color: string;
}

function IconOfCollection({ id, width, color }: IconOfCollectionProps) {
  const icon = useAppSelector((state) =>
    state.icon.iconCollection?.find((entry) => equalVal(entry.id, id)),
  );
  const [missing, setMissing] = useFailedImage<string>();
  if (!icon || icon.image.uri === missing)
    return (
      <IconView icon="flash-outline" iconSize={width} iconColor={color} iconStyle={{ margin: 0 }} />
    );
  return (
    <ImageCache
      aria-hidden
      url={icon.image}
      resizeMode="contain"
      onError={() => setMissing(icon.image.uri)}
      style={{ width, height: width, tintColor: color }}
    />
  );
}

/** The chosen icon of a scene; a lightning bolt if it is not available. */
export const getIconCollection = (id: Numeric | undefined, width: number, color: string) => (
  <IconOfCollection id={id} width={width} color={color} />
);
