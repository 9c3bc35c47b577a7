/** How a popover was opened; empty when no person did. */
type OpenedBy = "mouse" | "touch" | "pen" | "keyboard" | "";

/** What takes focus when a popover opens; true leaves it to the headless part, which takes the first control. */
export function popoverInitialFocus(openedBy: OpenedBy, popup: HTMLElement | null): HTMLElement | true {
  // A focused field would bring up the keyboard on the screen.
  if (openedBy === "touch" && popup) return popup;
  const commandList = popup?.querySelector<HTMLElement>("[cmdk-root]");
  if (!commandList) return true;
  // What stands before a search narrows it for a few.
  const search = commandList.querySelector<HTMLElement>("[cmdk-input]");
  if (search) return search;
  // A list without a search field listens on its root: with focus there, the arrow keys work at once.
  commandList.tabIndex = -1;
  return commandList;
}
