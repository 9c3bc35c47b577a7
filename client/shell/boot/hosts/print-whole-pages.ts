/** What the style rules for paper go by: such a part of the window is printed in its whole length, and nothing else. */
const PRINTED = "data-printed";

/**
 * On the screen a page scrolls within the window's frame, and paper would show what is in view there. So what takes most
 * room is marked while a page is printed, unless the page itself says what of it belongs on paper.
 */
export function printWholePages(): () => void {
  const end = new AbortController();
  let marked: Element | undefined;
  const begin = () => {
    const isMarked = [...document.querySelectorAll(`[${PRINTED}]`)].some((part) => part.checkVisibility());
    marked = isMarked ? undefined : largestScroller();
    marked?.setAttribute(PRINTED, "");
  };
  const finish = () => marked?.removeAttribute(PRINTED);
  window.addEventListener("beforeprint", begin, { signal: end.signal });
  window.addEventListener("afterprint", finish, { signal: end.signal });
  return () => end.abort();
}

function largestScroller(): Element | undefined {
  const sizes = [...document.querySelectorAll("main *")]
    .filter((part) => /auto|scroll/.test(getComputedStyle(part).overflowY) && part.checkVisibility())
    .map((part) => ({ part, area: part.clientWidth * part.clientHeight }));
  return sizes.sort((one, other) => other.area - one.area)[0]?.part;
}
