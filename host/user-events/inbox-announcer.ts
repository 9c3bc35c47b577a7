import type { DesktopNotifications } from "@/host/bridge-channels/desktop-notifications";
import type { Log } from "@/host/logging/log";
import type { FetchClient } from "@/shared/service-client/create-api-client";

/** More at once would only cover the screen. */
const MOST_AT_ONCE = 3;

interface InboxAnnouncerOptions {
  readonly client: Pick<FetchClient, "GET">;
  readonly notifications: Pick<DesktopNotifications, "show">;
  readonly now: () => number;
  readonly log: Log;
}

/** Shows what comes into the inbox from now on as notifications of the desktop. */
export class InboxAnnouncer {
  readonly #options: InboxAnnouncerOptions;
  /** What came before was told by the badge. */
  #toldUntil: number;

  constructor(options: InboxAnnouncerOptions) {
    this.#options = options;
    this.#toldUntil = options.now();
  }

  /** Another person is there now, whose badge tells them of what came before. */
  beginAnew(): void {
    this.#toldUntil = this.#options.now();
  }

  async announce(): Promise<void> {
    const { client, notifications, log } = this.#options;
    try {
      const query = { unread_only: true, size: MOST_AT_ONCE };
      const { data } = await client.GET("/users/me/notifications", { params: { query } });
      const fresh = (data?.data ?? []).filter(({ created_at }) => Date.parse(created_at) > this.#toldUntil);
      this.#toldUntil = Math.max(this.#toldUntil, ...fresh.map(({ created_at }) => Date.parse(created_at)));
      for (const { message, link } of fresh.reverse()) {
        const route = link?.startsWith("/") ? link : undefined;
        const chatId = route && new URL(route, "http://client").searchParams.get("chatId");
        notifications.show({
          title: "Korvel",
          ...(message && { body: message }),
          ...(route && { route }),
          ...(chatId && { chatId }),
        });
      }
    } catch (error) {
      log.warn("New notifications couldn't be read", { error });
    }
  }
}
