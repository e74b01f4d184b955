import type { Uploads } from './types';

/** Mocked uploads: the content of each uploaded file is its local URL. */
export const uploads = {
  append: async (form, field, { uri, type, name }) =>
    form.append(field, new Blob([uri], { type }), name),
} satisfies Uploads;
