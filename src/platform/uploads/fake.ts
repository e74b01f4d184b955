import type { Uploads } from './types';

/** Mocked uploads: each file contains its own URL. */
export const uploads = {
  append: async (form, field, { uri, type, name }) =>
    form.append(field, new Blob([uri], { type }), name),
} satisfies Uploads;
