import { CATEGORY_CUSTOM_RF, CATEGORY_CUSTOM_USER } from '../../app/constants/remotes';
import { translate } from '../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { type Layout, templates } from '../layouts';
import { KeyRemote, type KeyRemoteParams } from '../parts/KeyRemote';
import { isRadio } from '../transmitters';

interface TemplateParams extends KeyRemoteParams {
  /** of a new remote, which is made for the hub `device` */
  template?: number;
}

const layoutOf = (template: unknown) => templates[Number(template)] ?? (templates[1] as Layout);

/** A remote for whatever obeys an infrared or a radio remote: its keys are learned from that one. */
export const HomeRemoteCustom = ({ route }: DeviceRoute<TemplateParams>) => {
  const { template, ...params } = route.params;
  return (
    <IfDevice route={route}>
      {(device) => (
        <KeyRemote
          {...params}
          device={device}
          layout={layoutOf(template ?? device.template)}
          hasFaces
          made={
            template === undefined
              ? undefined
              : {
                  title: translate('remote.new'),
                  category: isRadio(device) ? CATEGORY_CUSTOM_RF : CATEGORY_CUSTOM_USER,
                  more: { template },
                }
          }
        />
      )}
    </IfDevice>
  );
};
