interface OwnedTabsProps {
  readonly label: string;
  /** The element ids of the tabs, in their order. */
  readonly tabIds: readonly string[];
}

/**
 * Makes a list of tabs for screen readers where other things stand between them, such as crosses and menus: such a
 * list may hold nothing but tabs. Draws an unseen `span`.
 */
export function OwnedTabs({ label, tabIds }: OwnedTabsProps) {
  return <span role="tablist" aria-label={label} aria-owns={tabIds.join(" ")} className="sr-only" />;
}
