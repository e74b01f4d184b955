import { requireOptionalNativeModule } from 'expo';
import { fromPhonePage } from '../phonePages';
import type { Contacts } from './types';

interface Picker {
  presentContactPickerAsync(): Promise<{
    name?: string;
    phoneNumbers?: { number?: string }[];
  } | null>;
}
const picker = requireOptionalNativeModule<Picker>('ExpoContacts');

export const contacts = {
  async pick() {
    if (!picker) throw new Error('This build cannot read contacts');
    const chosen = await fromPhonePage(() => picker.presentContactPickerAsync());
    if (!chosen) return null;
    const phones = (chosen.phoneNumbers ?? []).flatMap(({ number }) => number ?? []);
    return { name: chosen.name ?? '', phones };
  },
} satisfies Contacts;
