import { useState } from 'react';
import type { SettingEditorProps } from '../../device/settings';

/** Saves what an editor has chosen for a setting, and closes it once that is done. */
export function useSaving<V>({
  onSave,
  onClose,
}: Pick<SettingEditorProps<V>, 'onSave' | 'onClose'>) {
  const [isSaving, setSaving] = useState(false);
  const save = async (value: V) => {
    setSaving(true);
    if (await onSave(value)) onClose();
    else setSaving(false);
  };
  return { isSaving, save };
}
