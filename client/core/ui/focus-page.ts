let openedPages = 0;

/** To be called when somebody goes to another page. */
export function noticeNewPage(): void {
  openedPages += 1;
}

/** Answers what tells whether somebody has gone to another page since. */
export function watchForNewPage(): () => boolean {
  const before = openedPages;
  return () => openedPages !== before;
}

/** Gives the focus to the page beside the sidebar: Tab and screen readers go on from its beginning. */
export function focusPage(): void {
  const page = document.querySelector("main");
  if (!page) return;
  page.tabIndex = -1;
  page.focus({ preventScroll: true });
  // Else each press on the page's text would give it the focus, too.
  page.addEventListener("blur", () => page.removeAttribute("tabindex"), { once: true });
}
