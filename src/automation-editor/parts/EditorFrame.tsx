import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { ScrollView } from 'react-native';
import { MAX_LENGTH_TEXT_INPUT } from '../../app/constants/inputs';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { useGoBack } from '../../app/navigation/useGoBack';
import { appStore, useAppSelector } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import type { CollectionRecord } from '../../automation/records';
import { deleteCollection } from '../../automation/saving';
import { resetListAction, resetListCondition } from '../../automation/slices';
import { ModalDelete } from '../../components/dialogs/ModalDelete';
import { TextInputView } from '../../components/fields/TextInputView';
import { BarButton } from '../../components/pages/BarButton';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { UnsavedGuard } from '../../components/pages/UnsavedGuard';

interface EditorFrameProps {
  title: string;
  /** what is being changed; none for something new */
  known?: CollectionRecord;
  name: string;
  /** none for what keeps no name */
  onName?: (name: string) => void;
  /** beyond the name, the steps and the conditions */
  hasChanges?: boolean;
  /** Why it cannot be saved. */
  problem: () => TextKey | undefined;
  /** Nothing is saved when it gives false. */
  save: () => Promise<unknown>;
  children: ReactNode;
}

/** What all editors have in common. They work on copies: whoever leaves without saving has changed nothing. */
export function EditorFrame(props: EditorFrameProps) {
  const { title, known, name, onName, hasChanges = false, problem, save, children } = props;
  const palette = useTheme();
  const goBack = useGoBack();
  const { listAction, listCondition } = useAppSelector((state) => state.collection);
  const [before] = useState({ listAction, listCondition });
  const [step, setStep] = useState<'editing' | 'busy' | 'done'>('editing');
  const [isDeleting, setDeleting] = useState(false);

  useEffect(
    () => () => {
      appStore.dispatch(resetListAction());
      appStore.dispatch(resetListCondition());
    },
    [],
  );

  // The guard has to hear first that nothing is left to save.
  const leave = useEffectEvent(goBack);
  useEffect(() => {
    if (step === 'done') setTimeout(() => leave());
  }, [step]);

  const finish = async (work: () => Promise<unknown>) => {
    if (step !== 'editing') return;
    setStep('busy');
    try {
      if ((await work()) === false) return setStep('editing');
      // The list to which this goes back shows it.
      setStep('done');
    } catch (error) {
      flashMessageShowError(error);
      setStep('editing');
    }
  };
  const press = () => {
    const fault = name.trim() ? problem() : 'nameIsEmpty';
    if (fault) flashMessageShowWarning(translate(fault));
    else void finish(save);
  };
  const isChanged =
    hasChanges ||
    name !== (known?.name ?? '') ||
    listAction !== before.listAction ||
    listCondition !== before.listCondition;
  return (
    <ScreenFrame
      title={title}
      right={
        known ? (
          <BarButton
            icon="trash-can-outline"
            color={palette.red}
            label={translate('delete')}
            onPress={() => setDeleting(true)}
          />
        ) : undefined
      }
      action={{ text: translate('save'), onPress: press, loading: step === 'busy' }}
    >
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ gap: space.m, padding: space.l, paddingBottom: space.xxl }}
      >
        {onName ? (
          <TextInputView
            label={translate('name')}
            value={name}
            maxLength={MAX_LENGTH_TEXT_INPUT}
            onChangeText={onName}
          />
        ) : null}
        {children}
      </ScrollView>
      <ModalDelete
        isVisible={isDeleting}
        title={translate('delete')}
        message={translate('editor.askDelete', { name: known?.name })}
        onHind={() => setDeleting(false)}
        onDelete={() => {
          setDeleting(false);
          if (known) void finish(() => deleteCollection(known));
        }}
      />
      <UnsavedGuard hasChanges={isChanged && step !== 'done'} title={title} />
    </ScreenFrame>
  );
}
