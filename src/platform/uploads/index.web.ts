import type { Uploads } from './types';

export const uploads = {
  async append(form, field, { uri, type, name }) {
    const response = await fetch(uri);
    form.append(field, new File([await response.blob()], name, { type }));
  },
  textInForm: (text) => text.replace(/\r\n?|\n/g, '\r\n'),
} satisfies Uploads;
