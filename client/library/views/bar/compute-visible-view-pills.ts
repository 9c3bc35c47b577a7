/** Beside the trigger of the hidden views something else may need a little room, such as a ring of focus. */
const TRIGGER_ALLOWANCE_PX = 4;
/** Browsers round widths. */
const TOLERANCE_PX = 0.5;

interface ViewPillWidths {
  readonly items: readonly { readonly key: string; readonly isActive: boolean }[];
  /** By the items' positions. */
  readonly itemWidths: readonly number[];
  /** Of the trigger that tells how many are hidden, by their number. */
  readonly moreButtonWidths: ReadonlyMap<number, number>;
  readonly availableWidth: number;
  readonly gap: number;
}

interface VisibleViewPills {
  readonly visibleKeys: readonly string[];
  readonly overflowKeys: readonly string[];
}

/** Which views have room in one line. The active one stays in view even when it alone is too wide. */
export function computeVisibleViewPills(widths: ViewPillWidths): VisibleViewPills {
  const { items, availableWidth } = widths;
  const positions = items.map((_, position) => position);
  const fits = (chosen: readonly number[]) => widthOf(chosen, widths) <= availableWidth + TOLERANCE_PX;
  let visible = positions;
  if (!fits(positions)) {
    visible = positions.filter((position) => items[position]?.isActive).slice(0, 1);
    for (const position of positions) {
      if (visible.includes(position)) continue;
      const more = [...visible, position].sort((a, b) => a - b);
      if (fits(more)) visible = more;
    }
  }
  return {
    visibleKeys: items.filter((_, position) => visible.includes(position)).map(({ key }) => key),
    overflowKeys: items.filter((_, position) => !visible.includes(position)).map(({ key }) => key),
  };
}

function widthOf(
  chosen: readonly number[],
  { items, itemWidths, moreButtonWidths, gap }: ViewPillWidths,
): number {
  const pills = chosen.reduce((sum, position) => sum + (itemWidths[position] ?? 0), 0);
  const width = pills + gap * Math.max(chosen.length - 1, 0);
  const hidden = items.length - chosen.length;
  if (hidden === 0) return width;
  return width + (moreButtonWidths.get(hidden) ?? 0) + TRIGGER_ALLOWANCE_PX + (chosen.length > 0 ? gap : 0);
}
