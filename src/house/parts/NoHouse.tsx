import { useState } from 'react';
import { translate } from '../../app/texts/translate';
import { AppButton } from '../../components/buttons/AppButton';
import { Message } from '../../components/fetched/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ModalAddHouseNew } from './ModalAddHouseNew';

/** Stands where something of the house would be, for somebody who has none yet: he can add it. */
export function NoHouse() {
  const [isAdding, setAdding] = useState(false);
  return (
    <>
      <Message picture={ImageRegistry.noData} text={translate('noHouse')}>
        <AppButton text={translate('addNewHome')} onPress={() => setAdding(true)} />
      </Message>
      <ModalAddHouseNew isVisible={isAdding} isShowGMT onHind={() => setAdding(false)} />
    </>
  );
}
