interface LinkWatcher {
  readonly enter: (link: HTMLAnchorElement, event: MouseEvent) => void;
  /** The link may have gone from the text by then. */
  readonly leave: (link: HTMLAnchorElement, event: MouseEvent) => void;
  readonly wheel: () => void;
}

/** Follows the pointer from link to link of a document, until the signal. */
export function watchLinks(
  text: HTMLElement,
  { enter, leave, wheel }: LinkWatcher,
  signal: AbortSignal,
): void {
  let current: HTMLAnchorElement | null = null;
  const follow = (link: HTMLAnchorElement | null, event: MouseEvent) => {
    if (link === current) return;
    const left = current;
    current = link;
    if (left) leave(left, event);
    if (link) enter(link, event);
  };
  text.addEventListener("mouseover", (event) => follow(linkAt(event.target), event), { signal });
  text.addEventListener("mouseleave", (event) => follow(null, event), { signal });
  text.addEventListener("wheel", wheel, { signal, passive: true });
}

export function linkAt(target: EventTarget | null): HTMLAnchorElement | null {
  return target instanceof Element ? target.closest("a") : null;
}
