import type { NativeWindow } from "@/host/platform/window";

/** Windows that still show a signed-out account until their page has loaded anew. */
export class LeavingWindows {
  readonly #windows = new WeakSet<NativeWindow>();

  has(window: NativeWindow): boolean {
    return this.#windows.has(window);
  }

  add(window: NativeWindow): void {
    this.#windows.add(window);
    const stop = window.page.on("did-navigate", ({ isMainFrame, isSameDocument }) => {
      if (!isMainFrame || isSameDocument) return;
      this.#windows.delete(window);
      stop();
    });
  }
}
