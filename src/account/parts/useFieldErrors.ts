import { useState } from 'react';

/** Error texts of a form's fields. Call `clearError` when the user edits a field. */
export function useFieldErrors<Field extends string>() {
  const [errors, setErrors] = useState<Partial<Record<Field, string>>>({});
  return {
    errors,
    setErrors,
    clearError: (field: Field) =>
      setErrors((all) => (all[field] ? { ...all, [field]: undefined } : all)),
  };
}
