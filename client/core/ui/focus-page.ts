/** Gives the focus to the page beside the sidebar: Tab and screen readers go on from its beginning. */
export function focusPage(): void {
  const page = document.querySelector("main");
  if (!page) return;
  page.tabIndex = -1;
  page.focus({ preventScroll: true });
  // Else each press on the page's text would give it the focus, too.
  page.addEventListener("blur", () => page.removeAttribute("tabindex"), { once: true });
}
