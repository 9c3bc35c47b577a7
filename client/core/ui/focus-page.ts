import { isFocusFree } from "./focus-after-wait";

let openedPages = 0;
/** What had the focus when somebody went to the page in view. It may be gone, and all around it. */
let asker: WeakRef<Element> | undefined;

/** Whether people go by the keys: since the last one they haven't moved the mouse. */
let isByKeys = false;
for (const type of ["keydown", "pointermove", "pointerdown"] as const) {
  const notice = () => {
    isByKeys = type === "keydown";
  };
  document.addEventListener(type, notice, { capture: true, passive: true });
}

/** To be called when somebody goes to another page. */
export function noticeNewPage(): void {
  openedPages += 1;
  asker = document.activeElement ? new WeakRef(document.activeElement) : undefined;
}

/**
 * Whether a field with which a page begins may take the focus. It may come late: whoever has opened a list or writes
 * elsewhere by then goes on there.
 */
export function isFocusFreeForPage(): boolean {
  return isFocusFree(asker?.deref());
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
  // After a field the browser would draw its ring around the page for everybody.
  const options = { preventScroll: true, ...(!isByKeys && { focusVisible: false }) };
  page.focus(options);
  // Else each press on the page's text would give it the focus, too.
  page.addEventListener("blur", () => page.removeAttribute("tabindex"), { once: true });
}
