import { useState } from 'react';

/** What is wrong with each field of a form. A text goes when its field is edited. */
export function useFieldErrors<Field extends string>() {
  const [errors, setErrors] = useState<Partial<Record<Field, string>>>({});
  return {
    errors,
    setErrors,
    clearError: (field: Field) =>
      setErrors((all) => (all[field] ? { ...all, [field]: undefined } : all)),
  };
}
