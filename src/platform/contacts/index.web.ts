import { openChannel } from '../radio';
import type { Contact, Contacts } from './types';

/** The list of the simulated phone. */
const known = () =>
  new Promise<Contact[]>((found, refuse) => {
    const channel = openChannel(
      'contacts',
      {},
      {
        event(contacts) {
          channel.close();
          found(contacts);
        },
        close: (error) => refuse(new Error(error)),
      },
    );
  });

/** Plays the phone's own screen, which looks like none of the app's. */
const choose = (contacts: readonly Contact[]) =>
  new Promise<Contact | null>((done) => {
    const dialog = document.createElement('dialog');
    // The back key takes it for a dialog of the app, and ends it with this key.
    dialog.role = 'dialog';
    dialog.ariaModal = 'true';
    const hearKey = ({ key }: KeyboardEvent) => key === 'Escape' && dialog.close();
    document.addEventListener('keyup', hearKey);
    const form = document.createElement('form');
    form.method = 'dialog';
    for (const [place, { name }] of contacts.entries()) {
      const button = document.createElement('button');
      button.value = String(place);
      button.textContent = name;
      button.style.cssText = 'display: block; width: 240px; padding: 12px; margin: 4px';
      form.append(button);
    }
    dialog.append(form);
    dialog.onclose = () => {
      document.removeEventListener('keyup', hearKey);
      dialog.remove();
      done(dialog.returnValue ? (contacts[Number(dialog.returnValue)] ?? null) : null);
    };
    document.body.append(dialog);
    dialog.showModal();
  });

export const contacts = {
  pick: async () => choose(await known()),
} satisfies Contacts;
