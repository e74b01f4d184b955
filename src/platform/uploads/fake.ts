import type { Uploads } from './types';

export const uploads = {
  append: async (form, field, file) => form.append(field, file as unknown as Blob),
} satisfies Uploads;
