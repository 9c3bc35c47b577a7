/*
 * Holds the current set of notification cards and one window that draws them. A new card goes into
 * the set first; then the window is found or opened, put in place, sent the visible cards over the
 * bridge and shown without focus. Dismissals pass through one helper, which sends the remaining
 * cards or closes the window when none is left in sight. Closing empties the set and only hides
 * the window, so the same page serves the next card. Once the window is really gone, its
 * references are dropped and the next card opens another.
 */
import { randomUUID } from "node:crypto";
import type { SecondaryWindow } from "@/host/accounts/accounts";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, Point } from "@/host/platform/window";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import { loadPanelPage, panelWindowOptions, showInMainWindow } from "@/host/windows/panel-window";
import { redactAddress } from "@/shared/address/redact-address";
import type { Payload } from "@/shared/bridge/bridge";
import type { HostMessage, HostMessages } from "@/shared/bridge/channels";
import type { NotificationItem, NotificationPayload } from "@/shared/bridge/payloads/meetings";
import { env } from "@/shared/env/host-env";
import {
  addCard,
  isAboutOngoingRecording,
  isDismissedByMicInactivity,
  isOfSignedInAccount,
  NO_CARDS,
  type NotificationCards,
  type NotificationType,
  notificationDedupeKey,
  removeCards,
  repeatCard,
  replaceCard,
} from "./notification-cards";

/** In pixels of its page, as all heights: who magnifies the client's pages magnifies the cards too. */
const WIDTH = 445;
/**
 * The height a window opens with, and the one fitPage scales until setHeight brings another.
 */
const INITIAL_HEIGHT = 100;
/**
 * Used as it is, without the zoom factor that WIDTH and the heights are multiplied by.
 */
const RIGHT_MARGIN = 10;

export interface NotificationWindowOptions {
  readonly platform: Platform;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly mainWindow: Pick<MainWindow, "isQuitting">;
  /** The user put a card of this type away. */
  readonly onDismissedByUser: (type: NotificationType) => void;
}

/**
 * The small window at the top right of the screen that holds the cards of meetings. It shows one card, which the next
 * one replaces, or, where the service wants them stacked, a few cards at once.
 */
export class NotificationWindow implements SecondaryWindow {
  readonly #options: NotificationWindowOptions;
  #window: NativeWindow | undefined;
  /**
   * Replaced as a whole on each change, so a set that was read earlier stays as it was.
   */
  #cards: NotificationCards = NO_CARDS;
  /**
   * Before zoom; fitPage multiplies it.
   */
  #height = INITIAL_HEIGHT;
  #isStacked = false;
  /**
   * Kept beside the cards so that one made later starts with the current value.
   */
  #isMicActive = false;
  /** The card whose button the join shortcut presses. */
  #joinShortcutTargetUuid: string | undefined;
  /** From the window's corner to the pointer that drags it. */
  #dragOffset: Point | undefined;

  constructor(options: NotificationWindowOptions) {
    this.#options = options;
  }

  init(): void {
    this.#ensureWindow();
  }

  /** What shows stays; the next card follows the new way. */
  setStacked(isStacked: boolean): void {
    this.#isStacked = isStacked;
  }

  isStacked(): boolean {
    return this.#isStacked;
  }

  isVisible(): boolean {
    return this.#window?.isVisible() ?? false;
  }

  /**
   * A hidden window that still has visible cards isn't closed, so close must still clear it.
   */
  isClosed(): boolean {
    return !this.isVisible() && this.#cards.visible.length === 0;
  }

  show(payload: NotificationPayload): void {
    // The spread comes first, so the new uuid and the current microphone state win over fields of
    // the same name in the payload.
    const card: NotificationItem = { ...payload, uuid: randomUUID(), isMicActive: this.#isMicActive };
    if (!this.#isStacked) this.#cards = replaceCard(this.#cards, card);
    else if (this.#isShown(card)) {
      this.#options.log.info("Notification is shown already", { type: card.type });
      // A repeated card updates the set and the page but returns before #reveal: the window is
      // neither moved back to its corner nor made to ignore clicks again.
      this.#cards = repeatCard(this.#cards, card);
      this.#sendCards();
      return;
    } else this.#cards = addCard(this.#cards, card);
    this.#reveal();
  }

  /** Forgets every card. */
  close(): void {
    if (this.isClosed()) return;
    // Emptied before anything is sent, because #sendCards reads this field and must send an empty
    // list.
    this.#cards = NO_CARDS;
    // Sent in stacked mode too: the card in sight may date from before setStacked changed the way.
    this.sendEvent("notification-window:set-data", null);
    this.#sendCards();
    this.#window?.hide();
  }

  closeByUser(): void {
    // Collected before close empties the set. Two visible cards of one type lead to one report,
    // and cards that only wait lead to none.
    const types = new Set(this.#cards.visible.map(({ type }) => type));
    this.close();
    for (const type of types) this.#options.onDismissedByUser(type);
  }

  dismissNotification(uuid: string): void {
    this.#dismiss((card) => card.uuid === uuid);
  }

  dismissByUser(uuid: string): void {
    // Looked up first, since the type can't be found once the card is gone. An unknown uuid
    // changes nothing and reports nothing.
    const card = this.#all().find((other) => other.uuid === uuid);
    if (!card) return;
    this.dismissNotification(uuid);
    this.#options.onDismissedByUser(card.type);
  }

  dismissNotificationsByType(type: NotificationType): void {
    this.#dismiss((card) => card.type === type);
  }

  /** False when no card of the event shows or waits. */
  dismissCalendarEventNotification(eventId: string): boolean {
    return this.#dismiss(
      (card) => card.type === "incoming-calendar-event" && card.calendarEvent.id === eventId,
    );
  }

  dismissMicInactivityNotifications(): void {
    this.#dismiss(isDismissedByMicInactivity);
  }

  dismissRecordingNotifications(): void {
    this.#dismiss(isAboutOngoingRecording);
  }

  dismissAccountNotifications(): void {
    this.#dismiss(isOfSignedInAccount);
  }

  /**
   * Looks at cards in sight only, whereas dismissMicInactivityNotifications also reaches those
   * that wait.
   */
  hasMicInactivityDismissibleNotification(): boolean {
    return this.#cards.visible.some(isDismissedByMicInactivity);
  }

  /** The front card's. */
  currentNotificationType(): NotificationType | undefined {
    return this.#cards.visible[0]?.type;
  }

  /** The cards in sight, front first. */
  getStackData(): NotificationItem[] {
    return [...this.#cards.visible];
  }

  /** Whether a meeting application uses the microphone: what a card offers depends on it. */
  setMicActive(isMicActive: boolean): void {
    this.#isMicActive = isMicActive;
    // Waiting cards are updated as well, so they are right when their turn comes. The page gets
    // one small event instead of the whole stack.
    const updated = (cards: readonly NotificationItem[]) => cards.map((card) => ({ ...card, isMicActive }));
    this.#cards = { visible: updated(this.#cards.visible), queued: updated(this.#cards.queued) };
    this.sendEvent("mic-activity", { isMicActive });
  }

  setJoinShortcutAvailable(uuid: string, isAvailable: boolean): void {
    // The latest card to offer the shortcut takes it, and only its holder can give it up. If A and
    // then B become available and A withdraws, B stays the target.
    if (isAvailable) this.#joinShortcutTargetUuid = uuid;
    else if (this.#joinShortcutTargetUuid === uuid) this.#joinShortcutTargetUuid = undefined;
  }

  /** True when the shortcut meant a card of this window. */
  pressJoinShortcut(): boolean {
    // The stored uuid may belong to a card that has been dismissed; then nothing is found and the
    // shortcut is left to others.
    const target = this.#cards.visible.find(({ uuid }) => uuid === this.#joinShortcutTargetUuid);
    if (!target || !this.isVisible()) return false;
    this.sendEvent("notification-window:join-shortcut-pressed", { uuid: target.uuid });
    return true;
  }

  sendEvent<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void {
    // Without a window the message is dropped, not kept for a later one. #reveal therefore opens
    // the window before it sends.
    if (this.#window) this.#options.bridge.sendToWindow(this.#window, channel, ...payload);
  }

  /** Shows the page in the main window. An address that is none of the client's own leads home. */
  navigate(href: string): Promise<void> {
    const { log, bridge } = this.#options;
    log.info(`Navigation from notification window: ${redactAddress(href)}`);
    return showInMainWindow(bridge, href);
  }

  setHeight(height: number): void {
    this.#height = height;
    this.fitPage();
  }

  /** Keeps its right edge, which stands near the screen's. */
  fitPage(): void {
    if (!this.#window) return;
    // With x 1465 and width 445 the right edge is at 1910. A zoom of 1.2 makes the width 534 and x
    // 1376, which ends at 1910 again.
    const { x, width: before } = this.#window.bounds();
    const zoom = this.#window.page.zoomFactor();
    const width = Math.round(WIDTH * zoom);
    const height = Math.round(this.#height * zoom);
    this.#window.setBounds({ x: x + before - width, width, height });
  }

  setIgnoreMouseEvents(ignore: boolean): void {
    this.#window?.setLook({ ignoresClicks: ignore });
  }

  startDrag(mouseX: number, mouseY: number): void {
    if (!this.#window) return;
    const { x, y } = this.#window.bounds();
    // The offset stays fixed for the whole drag. A window at (1465, 0) grabbed at (1500, 20) gives
    // (35, 20), so a pointer at (1400, 120) puts the corner at (1365, 100).
    this.#dragOffset = { x: mouseX - x, y: mouseY - y };
  }

  dragMove(mouseX: number, mouseY: number): void {
    // Moves that arrive before startDrag or after endDrag are ignored.
    if (!this.#dragOffset) return;
    this.#window?.setBounds({ x: mouseX - this.#dragOffset.x, y: mouseY - this.#dragOffset.y });
  }

  endDrag(): void {
    this.#dragOffset = undefined;
  }

  #all(): readonly NotificationItem[] {
    return [...this.#cards.visible, ...this.#cards.queued];
  }

  #isShown(card: NotificationItem): boolean {
    const key = notificationDedupeKey(card);
    return this.#all().some((other) => notificationDedupeKey(other) === key);
  }

  /** False when there was no such card. */
  #dismiss(isDismissed: (card: NotificationItem) => boolean): boolean {
    // Waiting cards count as well, so a card can be dismissed before it was ever in sight.
    if (!this.#all().some(isDismissed)) return false;
    const rest = removeCards(this.#cards, isDismissed);
    // The old set is still in #cards here. If the reduced one were stored first, close could take
    // the window for closed already and return without telling the page.
    if (rest.visible.length === 0) this.close();
    else {
      this.#cards = rest;
      this.#sendCards();
    }
    return true;
  }

  #sendCards(): void {
    this.sendEvent("notification-window:set-stack-data", this.getStackData());
  }

  #reveal(): void {
    const window = this.#ensureWindow();
    // On a work area 1920 wide that starts at 0, a window of 445 gets x = 1920 - 445 - 10 = 1465.
    // The width is read from the window because fitPage may have changed it.
    const { workArea } = this.#options.platform.displays.primary();
    const { width } = window.bounds();
    window.setBounds({ x: workArea.x + workArea.width - width - RIGHT_MARGIN, y: workArea.y });
    const [front = null] = this.#cards.visible;
    if (!this.#isStacked) this.sendEvent("notification-window:set-data", front);
    this.#sendCards();
    // Set again at each reveal, before the window shows, so it doesn't catch clicks meant for what
    // lies below until setIgnoreMouseEvents says otherwise.
    window.setLook({ ignoresClicks: true });
    window.showWithoutFocus();
    if (env.NOTIF_WINDOW_DEV_TOOLS) window.page.openDeveloperTools();
  }

  #ensureWindow(): NativeWindow {
    if (this.#window) return this.#window;
    const { platform, log, mainWindow } = this.#options;
    const window = platform.windows.open(
      panelWindowOptions("notification", { bounds: { width: WIDTH, height: INITIAL_HEIGHT } }),
    );
    this.#window = window;
    // A close by the user is cancelled and handled as putting the cards away, which keeps the
    // window for later. During a quit it must go through, or the window would hold the client
    // back.
    window.on("close", (event) => {
      if (mainWindow.isQuitting()) return;
      event.cancel();
      this.closeByUser();
    });
    // Clearing the reference lets #ensureWindow open a new window. The cards go without a report
    // to onDismissedByUser.
    window.on("closed", () => {
      this.#window = undefined;
      this.#dragOffset = undefined;
      this.#cards = NO_CARDS;
    });
    window.page.on("load-failed", ({ code, description }) => {
      log.error(`Notification window failed to load: ${code} - ${description}`);
    });
    const openRoute = (href: string) => this.navigate(href);
    loadPanelPage(window, { page: "notification.html", platform, log, openRoute });
    return window;
  }
}
