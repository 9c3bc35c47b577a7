import { appBridge } from "@/client/core/bridge/app-bridge";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { TabStore } from "@/client/shell/tabs/store/tab-store";
import type { DraggedTab, GrabOffset, Tab } from "@/shared/bridge/payloads/tabs";
import { showTabDragGhost } from "./show-tab-drag-ghost";
import { StripDrag } from "./strip-drag";

/** More than the strip is high, so that a tab that leaves it isn't back at once. */
const TAB_TEAR_OFF_DISTANCE = 40;

interface TabDragOptions {
  readonly tabs: TabStore;
  readonly tab: Tab;
  readonly card: HTMLElement;
  /** The strip with its tabs. */
  readonly strip: HTMLElement;
  readonly press: PointerEvent;
  readonly onTearOffChange: (tabId: string | undefined) => void;
  readonly showTab: (tab: Tab) => void;
}

/** One drag of a tab: along the strip, or out of it to another window. */
export class TabDrag {
  readonly #options: TabDragOptions;
  readonly #grabOffset: GrabOffset;
  readonly #inStrip: StripDrag;
  #isTornOff = false;
  /** A picture stands in for the tab's card. */
  #isCaptured = false;
  /** Another window shows the tab among its own. */
  #hasTarget = false;
  #isAsking = false;
  #isOver = false;
  #pointer: PointerEvent | undefined;
  /** Where the pointer was when the host was asked last. */
  #asked: PointerEvent | undefined;

  constructor(options: TabDragOptions) {
    const { tabs, card, strip, press } = options;
    const { left, top } = card.getBoundingClientRect();
    this.#options = options;
    this.#grabOffset = { grabOffsetX: press.clientX - left, grabOffsetY: press.clientY - top };
    this.#inStrip = new StripDrag(tabs, strip, card, press.clientX - left);
  }

  onTabDragMove(pointer: PointerEvent): void {
    this.#pointer = pointer;
    this.#update(pointer);
    if (!this.#isTornOff) this.#inStrip.follow(pointer.clientX);
    void this.#followPointer();
  }

  /** Resolves once the tab stands where it belongs now. Without a pointer it goes back into the strip. */
  async end(pointer?: PointerEvent): Promise<void> {
    this.#isOver = true;
    if (this.#isTornOff && pointer) await this.#onTabTearOffDrop(pointer);
    if (this.#isTornOff) this.#setTornOff(false);
    const { card, tab } = this.#options;
    // The others close up, even if this tab has been closed meanwhile.
    this.#inStrip.end(pointer && card.isConnected ? tab.id : undefined);
  }

  #update(pointer: PointerEvent): void {
    if (this.#isOver || this.#options.tabs.getTabs().length < 2) return;
    const isTornOff = this.#isTornOff
      ? this.#hasTarget || !isInside(this.#options.strip.parentElement, pointer)
      : Math.abs(pointer.clientY - this.#options.press.clientY) > TAB_TEAR_OFF_DISTANCE;
    if (isTornOff === this.#isTornOff) return;
    this.#setTornOff(isTornOff);
    if (!isTornOff) return;
    void showTabDragGhost({
      el: this.#options.card,
      grabOffset: this.#grabOffset,
      isStillTornOff: () => this.#isTornOff && !this.#isOver,
      onCardCaptured: () => {
        this.#isCaptured = true;
        this.#inStrip.leave();
      },
    });
  }

  #setTornOff(isTornOff: boolean): void {
    this.#isTornOff = isTornOff;
    this.#options.onTearOffChange(isTornOff ? this.#options.tab.id : undefined);
    if (isTornOff) return;
    appBridge.send("tab-drag:ghost-dismiss");
    if (this.#isCaptured && this.#options.card.isConnected) this.#inStrip.comeBack();
    this.#isCaptured = false;
  }

  /** Tells the host where the tab is, one question at a time: a late answer is about a place that the pointer has left. */
  async #followPointer(): Promise<void> {
    if (this.#isAsking) return;
    this.#isAsking = true;
    // A window that shows the tab has to hear that it has gone back.
    while (
      this.#pointer &&
      this.#pointer !== this.#asked &&
      (this.#hasTarget || (this.#isTornOff && !this.#isOver))
    ) {
      this.#asked = this.#pointer;
      const answer = await appBridge.invoke("tab-drag:preview", this.#at(this.#asked)).catch(() => undefined);
      this.#hasTarget = answer?.hasTarget ?? false;
      if (this.#pointer) this.#update(this.#pointer);
    }
    this.#isAsking = false;
  }

  /** Hands the tab to the window under the pointer, else to a new one. */
  async #onTabTearOffDrop(pointer: PointerEvent): Promise<void> {
    this.#pointer = undefined;
    const answer = await appBridge.invoke("tab-drag:drop", this.#at(pointer)).catch(() => undefined);
    appBridge.send("tab-drag:ghost-dismiss");

    const { tabs, showTab } = this.#options;
    const tab = this.#tab();
    const place = tabs.getTabs().indexOf(tab);
    const wasActive = tabs.getActiveTab().id === tab.id;
    const next = tabs.detachTab(tab.id);
    if (!next) return;
    showTab(next);
    if (answer?.outcome === "transferred") return;

    try {
      await tabs.openTabWindow(tab, this.#grabOffset);
    } catch (error) {
      appBridge.logger.warn("No window opened for a tab", { error });
      const back = tabs.insertTab(tab, place, { activate: wasActive });
      if (back && wasActive) showTab(back);
      showErrorToast("The tab could not be moved to a new window");
    }
  }

  #at({ screenX, screenY }: PointerEvent): DraggedTab {
    return { tab: this.#tab(), screenX, screenY };
  }

  /** As it is now: its page may have gone on meanwhile. */
  #tab(): Tab {
    const { tabs, tab } = this.#options;
    return tabs.getTabs().find(({ id }) => id === tab.id) ?? tab;
  }
}

function isInside(area: HTMLElement | null, { clientX, clientY }: PointerEvent): boolean {
  if (!area) return false;
  const { left, right, top, bottom } = area.getBoundingClientRect();
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
}
