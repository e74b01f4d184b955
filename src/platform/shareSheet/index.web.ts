import type { ShareSheet } from './types';

const fileOf = async (address: string, index: number) => {
  const picture = await (await fetch(address)).blob();
  return new File([picture], `${index + 1}.${picture.type.split('/')[1]}`, { type: picture.type });
};

export const shareSheet = {
  async open({ title, message, pictures }) {
    // Some desktop browsers have no share sheet, so a dialog stands in for it.
    if (!navigator.share)
      return window.confirm(`Share “${title}”? On a phone, you can now choose an app.`);
    const files = await Promise.all(pictures.map(fileOf));
    const texts = { title, text: message };
    const all = { ...texts, files };
    try {
      await navigator.share(files.length && navigator.canShare?.(all) ? all : texts);
      return true;
    } catch (error) {
      if ((error as Error).name === 'AbortError') return false;
      throw error;
    }
  },
} satisfies ShareSheet;
