import type { PageKey } from "../window";

/** What a page's wire reports, beside the texts of its bridge. */
export type WireMessage =
  | { readonly kind: "post"; readonly text: string }
  | { readonly kind: "focus"; readonly focused: boolean }
  | { readonly kind: "pointer"; readonly x: number; readonly y: number }
  | { readonly kind: "dark"; readonly isDark: boolean }
  | { readonly kind: "zoom"; readonly factor: number }
  | { readonly kind: "open"; readonly address: string }
  | { readonly kind: "taken-key"; readonly key: PageKey; readonly id: number }
  | { readonly kind: "accelerator"; readonly key: PageKey };

export interface WireSetup {
  /** The names under which the browser offers the way out of and into the page, different at every start. */
  readonly outName: string;
  readonly inName: string;
  /** How addresses of the platform's own small pages begin. They have no business with the host. */
  readonly ownPages: string;
  readonly pageArguments: readonly string[];
  /** Pixels of the display for one of a page at its natural size. */
  readonly displayScale: number;
  /** Where addresses of the host's schemes can be asked for by scripts. */
  readonly schemeAddress: string;
  readonly schemes: readonly string[];
  readonly takenKeys: readonly (Partial<PageKey> & { readonly id: number })[];
  /** Keys that the host acts on unless the page did. */
  readonly accelerators: readonly PageKey[];
}

/**
 * The script that runs before everything else in a window's page. It is handed to the page as text, so it uses
 * nothing from outside itself.
 */
export function wireScript(setup: WireSetup): string {
  // Source that runs without a build step marks functions with their names by a helper that pages don't have.
  return `{ const __name = (named) => named; (${connect.toString()})(${JSON.stringify(setup)}); }`;
}

function connect(setup: WireSetup): void {
  /** How often the pointer's way is told at most, and while a button is held, for drags across windows. */
  const POINTER_INTERVAL_MS = 100;
  const DRAG_INTERVAL_MS = 8;
  const scope = globalThis as unknown as Record<string, unknown>;
  const out = scope[setup.outName] as ((text: string) => void) | undefined;
  delete scope[setup.outName];
  // Frames get no way to the host.
  if (!out || window !== window.top || location.href.startsWith(setup.ownPages)) return;
  const tell = (message: unknown) => out(JSON.stringify(message));

  let receiver: ((text: string) => void) | undefined;
  let early: string[] = [];
  let begun = "";
  let { takenKeys, accelerators } = setup;
  let passes = 0;
  let hostZoom = 1;
  const zoomFactor = () => (devicePixelRatio / setup.displayScale) * hostZoom;
  const inbound = {
    /** A long text comes in parts, each with its place. A page that loaded meanwhile has missed the first. */
    text(part: string, start: number, isLast: boolean) {
      if (start === 0) begun = "";
      if (start !== begun.length) return;
      const text = begun + part;
      begun = isLast ? "" : text;
      if (!isLast) return;
      if (receiver) receiver(text);
      else early.push(text);
    },
    keys(next: Pick<WireSetup, "takenKeys" | "accelerators">) {
      ({ takenKeys, accelerators } = next);
    },
    zoom(factor: number) {
      hostZoom = factor;
      document.documentElement.style.zoom = String(factor);
      dispatchEvent(new Event("resize"));
    },
    /** Lets the next taken key through: the host itself sends it. */
    passNextKey() {
      passes += 1;
    },
  };
  Object.defineProperty(scope, setup.inName, { value: inbound });
  Object.defineProperty(scope, "korvelHostPort", {
    configurable: true,
    value: {
      arguments: setup.pageArguments,
      post: (text: string) => tell({ kind: "post", text }),
      receive(next: (text: string) => void) {
        receiver = next;
        for (const text of early) next(text);
        early = [];
      },
      zoomFactor,
    },
  });

  // Moving into a frame blurs the window without leaving the page, hence the question a moment later.
  const tellFocus = () => setTimeout(() => tell({ kind: "focus", focused: document.hasFocus() }));
  addEventListener("focus", tellFocus);
  addEventListener("blur", tellFocus);
  document.addEventListener("visibilitychange", tellFocus);

  let toldPointerAt = 0;
  const tellPointer = (event: Event) => {
    const { buttons, screenX: x, screenY: y } = event as PointerEvent;
    if (event.timeStamp - toldPointerAt < (buttons === 0 ? POINTER_INTERVAL_MS : DRAG_INTERVAL_MS)) return;
    toldPointerAt = event.timeStamp;
    tell({ kind: "pointer", x, y });
  };
  const heardEarly = { capture: true, passive: true };
  addEventListener("pointermove", tellPointer, heardEarly);
  // Plain moves wait for the page's next frame, for which a dragged window needn't wait.
  addEventListener(
    "pointerdown",
    () => addEventListener("pointerrawupdate", tellPointer, heardEarly),
    heardEarly,
  );
  for (const end of ["pointerup", "pointercancel"]) {
    addEventListener(
      end,
      (event) => {
        removeEventListener("pointerrawupdate", tellPointer, heardEarly);
        // What is let go is let go here, however short the last way was.
        toldPointerAt = 0;
        tellPointer(event);
      },
      heardEarly,
    );
  }

  const dark = matchMedia("(prefers-color-scheme: dark)");
  const tellDark = () => tell({ kind: "dark", isDark: dark.matches });
  dark.addEventListener("change", tellDark);
  tellDark();

  const tellZoom = () => tell({ kind: "zoom", factor: zoomFactor() });
  addEventListener("resize", tellZoom);
  tellZoom();

  const keyOf = (event: KeyboardEvent) => ({
    key: event.key.length === 1 ? event.key.toLowerCase() : event.key,
    shift: event.shiftKey,
    control: event.ctrlKey,
    alt: event.altKey,
    meta: event.metaKey,
  });
  const fits = (pattern: object, key: object) =>
    Object.entries(pattern).every(
      ([name, value]) => name === "id" || (key as Record<string, unknown>)[name] === value,
    );
  addEventListener(
    "keydown",
    (event) => {
      const taken = takenKeys.find((pattern) => fits(pattern, keyOf(event)));
      if (!taken) return;
      if (passes > 0) {
        passes -= 1;
        return;
      }
      event.preventDefault();
      event.stopImmediatePropagation();
      tell({ kind: "taken-key", key: keyOf(event), id: taken.id });
    },
    { capture: true },
  );
  addEventListener("keydown", (event) => {
    if (event.defaultPrevented) return;
    const key = keyOf(event);
    if (key.key === "F5" || (key.key === "r" && (key.control || key.meta) && !key.alt)) {
      // Reloaded from within, the page is known to stay; otherwise it would look like the window's close button.
      event.preventDefault();
      location.reload();
    } else if (accelerators.some((pattern) => fits(pattern, key))) {
      event.preventDefault();
      tell({ kind: "accelerator", key });
    }
  });

  // New windows are the host's to open.
  window.open = (address) => {
    if (address) tell({ kind: "open", address: new URL(address, document.baseURI).href });
    return null;
  };
  const openOutsideOfPage = (event: MouseEvent) => {
    const link = event.composedPath().find((target) => target instanceof HTMLAnchorElement);
    if (event.defaultPrevented || !link?.href || link.hasAttribute("download")) return;
    const asksForWindow = link.target === "_blank" || event.ctrlKey || event.metaKey || event.shiftKey;
    if (event.button > 1 || (event.button === 0 && !asksForWindow)) return;
    event.preventDefault();
    tell({ kind: "open", address: link.href });
  };
  addEventListener("click", openOutsideOfPage);
  addEventListener("auxclick", openOutsideOfPage);

  // The close button asks the page first, which is how the host hears of it. A page that goes elsewhere says so.
  let isLeaving = false;
  const leave = () => {
    isLeaving = true;
    setTimeout(() => {
      isLeaving = false;
    });
  };
  const navigation = (scope as { navigation?: EventTarget }).navigation;
  navigation?.addEventListener("navigate", (event) => {
    if (!(event as unknown as { hashChange: boolean }).hashChange) leave();
  });
  // Pages from data addresses have no origin, and hear of no navigation. Their links lead elsewhere.
  addEventListener("click", ({ target }) => {
    if (origin === "null" && target instanceof Element && target.closest("a[href]")) leave();
  });
  addEventListener("beforeunload", (event) => {
    if (!isLeaving) event.preventDefault();
  });

  // The browser refuses scripts the host's schemes, so they ask where the same bytes are served.
  const plainFetch = window.fetch;
  window.fetch = (input, init) => {
    const address = input instanceof Request ? input.url : String(input);
    const scheme = setup.schemes.find((name) => address.startsWith(`${name}:`));
    if (!scheme) return plainFetch(input, init);
    const served = setup.schemeAddress + encodeURIComponent(address);
    return plainFetch(input instanceof Request ? new Request(served, input) : served, init);
  };
}
