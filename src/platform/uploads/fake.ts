import type { Uploads } from './types';

/** The content of a file is its address. */
export const uploads = {
  append: async (form, field, { uri, type, name }) =>
    form.append(field, new Blob([uri], { type }), name),
} satisfies Uploads;
