export interface Contact {
  name: string;
  phones: string[];
}

export interface Contacts {
  /**
   * Lets the person choose somebody in the phone's own list; null when he chooses nobody. Android wants the
   * permission `READ_CONTACTS` first.
   */
  pick(): Promise<Contact | null>;
}
