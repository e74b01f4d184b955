import type { Uploads } from './types';

/** Mocked uploads: the content of each uploaded file is its local URL. Node.js sends forms as browsers do. */
export const uploads = {
  append: async (form, field, { uri, type, name }) =>
    form.append(field, new Blob([uri], { type }), name),
  textInForm: (text) => text.replace(/\r\n?|\n/g, '\r\n'),
} satisfies Uploads;
