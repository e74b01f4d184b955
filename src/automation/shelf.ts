import type { Load } from '../app/load';
import type { RootState } from '../app/store';
import type { TextKey } from '../app/texts/translate';

/** What works by itself without being an automation: links between devices. Their feature brings them. */
export interface AutomationShelf {
  /** drawn below the automations */
  list: Load;
  /** The title of the tab counts them too. */
  count: (state: RootState) => number;
  /** Loads the list: when the tab opens, when another house does, when the list is pulled down. */
  load: () => void;
  /** what can be made, beside automations */
  offers: readonly { icon: string; text: TextKey; hint: TextKey; open: () => void }[];
}

export const automationShelves: AutomationShelf[] = [];

export function installAutomationShelf(shelf: AutomationShelf) {
  if (!automationShelves.includes(shelf)) automationShelves.push(shelf);
}
