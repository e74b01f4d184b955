import { File } from 'expo-file-system';
import type { Uploads } from './types';

export const uploads = {
  async append(form, field, { uri, type, name }) {
    const file = new File(uri);
    // `fetch` accepts such an object as a part of a form, and only reads the file when it sends the form.
    const part = { type, name, bytes: () => file.bytes() };
    form.append(field, part as unknown as Blob);
  },
  textInForm: (text) => text,
} satisfies Uploads;
