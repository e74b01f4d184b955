import type { Page } from '@playwright/test';

export interface Control {
  name: string;
  role: string;
  x: number;
  y: number;
}

/** All controls that can be tapped now, in a stable order. */
export const controlsOn = (page: Page) =>
  page.evaluate(() => {
    const found: Control[] = [];
    const selector =
      'button, input, textarea, a[href], [role=button], [role=tab], [role=switch], [role=checkbox], [role=radio], [role=slider], [role=menuitem], [tabindex="0"]';
    for (const element of document.querySelectorAll<HTMLElement>(selector)) {
      const { left, top, width, height } = element.getBoundingClientRect();
      const [x, y] = [left + width / 2, top + height / 2];
      if (width === 0 || x < 0 || y < 0 || x > innerWidth || y > innerHeight) continue;
      const hit = document.elementFromPoint(x, y);
      if (!hit || !(element.contains(hit) || hit.contains(element))) continue;
      const label = element.getAttribute('aria-label') ?? element.getAttribute('placeholder');
      const role = element.getAttribute('role') ?? element.tagName.toLowerCase();
      found.push({ name: (label ?? element.textContent).slice(0, 60), role, x, y });
    }
    return found;
  });
