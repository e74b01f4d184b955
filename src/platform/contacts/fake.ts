import type { Contact, Contacts } from './types';

/** Whom the person chooses next. */
export const chosen: { next: Contact | null } = { next: null };

export const contacts = { pick: async () => chosen.next } satisfies Contacts;
