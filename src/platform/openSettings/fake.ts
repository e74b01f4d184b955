import type { OpenSettings } from './types';

export const opened: string[] = [];

export const openSettings = {
  page: async (name) => void opened.push(name),
  link: async (address) => void opened.push(address),
} satisfies OpenSettings;
