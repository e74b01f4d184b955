import { type TextKey, translate } from '../../app/texts/translate';
import { LoadingViewSmall } from '../fetched/LoadingViewSmall';
import { MenuItem, type MenuItemProps } from './MenuItem';
import { RightActionIcon } from './RightActionIcon';

interface InfoRowProps extends Omit<MenuItemProps, 'text'> {
  title: TextKey;
  /** What a press has begun is not over: a spinner says so. */
  isBusy?: boolean;
}

/** A row of a device's page. One that leads somewhere ends in a chevron. */
export function InfoRow({ title, isBusy, ...props }: InfoRowProps) {
  const chevron = props.onPress ? <RightActionIcon /> : undefined;
  return (
    <MenuItem
      text={translate(title)}
      numberOfLines={2}
      right={isBusy ? <LoadingViewSmall /> : chevron}
      disabled={isBusy}
      {...props}
    />
  );
}
