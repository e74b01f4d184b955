/**
 * Runs in the page. Returns the controls that are hard to hit: their touch area is too small, or the touch area of
 * another control covers a large part of them.
 */
export function findSmallTouchAreas() {
  /** points */
  const SMALLEST = 44;
  const CONTROLS =
    'a, button, [role=button], [role=link], [role=tab], [role=switch], [role=checkbox], [role=radio], [role=slider]';
  const nameOf = (control) =>
    (control.getAttribute('aria-label') ?? control.textContent).slice(0, 60);

  /** Whether the smallest touch area around this point is completely in sight, instead of partly scrolled away. */
  const isInSight = (control, x, y) => {
    const reach = SMALLEST / 2;
    const isWithin = (left, top, right, bottom) =>
      x - reach >= left && x + reach <= right && y - reach >= top && y + reach <= bottom;
    if (!isWithin(0, 0, innerWidth, innerHeight)) return false;
    for (let area = control.parentElement; area; area = area.parentElement) {
      const { overflowX, overflowY } = getComputedStyle(area);
      const { left, top, right, bottom } = area.getBoundingClientRect();
      const scrollsX = /auto|scroll/.test(overflowX) && area.scrollWidth > area.clientWidth;
      const scrollsY = /auto|scroll/.test(overflowY) && area.scrollHeight > area.clientHeight;
      const [startX, endX] = scrollsX ? [left, right] : [0, innerWidth];
      const [startY, endY] = scrollsY ? [top, bottom] : [0, innerHeight];
      if (!isWithin(startX, startY, endX, endY)) return false;
    }
    return true;
  };

  const faults = [];
  for (const control of document.querySelectorAll(CONTROLS)) {
    const { left, top, width, height } = control.getBoundingClientRect();
    const [x, y] = [left + width / 2, top + height / 2];
    const around = (reachX, reachY) => [
      [x - reachX, y],
      [x + reachX, y],
      [x, y - reachY],
      [x, y + reachY],
    ];
    // Taps pass through disabled controls. Links in a text are as high as its lines. The cells over a camera's picture
    // can also be selected by swiping.
    const isExempt =
      control.matches('[aria-disabled=true], [data-testid=cells] *') ||
      getComputedStyle(control).display === 'inline';
    if (!width || isExempt || !isInSight(control, x, y)) continue;
    if (!control.contains(document.elementFromPoint(x, y))) continue;

    const isHit = ([atX, atY]) =>
      document.elementsFromPoint(atX, atY).some((layer) => control.contains(layer));
    // If a control has a border, browsers measure `hitSlop` from its inner edge, and phones from its outer edge.
    const reach = SMALLEST / 2 - 1.5;
    if (!around(reach, reach).every(isHit))
      faults.push(`${Math.round(width)} x ${Math.round(height)} points: ${nameOf(control)}`);

    for (const [atX, atY] of around(width / 4, height / 4)) {
      const other = document.elementFromPoint(atX, atY)?.closest(CONTROLS);
      if (!other || other.contains(control) || control.contains(other)) continue;
      const box = other.getBoundingClientRect();
      if (atX < box.left || atX > box.right || atY < box.top || atY > box.bottom)
        faults.push(`covered by the touch area of "${nameOf(other)}": ${nameOf(control)}`);
    }
  }
  return faults;
}
