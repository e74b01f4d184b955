import type { Radio } from '.';

/** The phone's contact list, with numbers as people write them. */
export const contactsRadio: Radio<'contacts'> = (_, tell) => {
  tell.event([
    { name: 'Hoa Tran', phones: ['+84 901 234 567'] },
    { name: 'Minh Pham', phones: ['098 765 4321'] },
    { name: 'Plumber', phones: ['0900 000 001'] },
    { name: 'Post office', phones: [] },
  ]);
  return { close() {} };
};
