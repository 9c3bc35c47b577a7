/*
 * Passes one event, chosen by its name, to the app windows or the computer-use service and returns
 * without waiting for the service. A name that matches no branch is dropped silently.
 */
import type { ChatTurnSettlement, ComputerUseNotification } from "@/api/types";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";

export interface UserEventTargets {
  readonly bridge: HostBridge;
  readonly computerUseService: {
    handleNotification(notification: ComputerUseNotification): Promise<void>;
    settleTurn(chatId: string, runId: string): Promise<void>;
  };
}

/** What the host does with each event of its user's stream. Newer services may send others. */
export function handleUserEvent(
  { event, data }: { event: string; data: unknown },
  { bridge, computerUseService, log }: UserEventTargets & { readonly log: Log },
): void {
  // Catches rejections only. An error thrown before there is a promise, such as destructuring
  // `data` when it is null, goes to the caller of `handleUserEvent`.
  const follow = (handling: Promise<void>) =>
    void handling.catch((error) => log.error("Failed to handle a user event", { event, error }));
  if (event === "inbox_changed") bridge.sendToAllAppWindows("user-events:inbox-changed");
  if (event === "computer_use_requested") {
    follow(computerUseService.handleNotification(data as ComputerUseNotification));
  }
  if (event === "chat_turn_settled") {
    const { chatId, runId } = data as ChatTurnSettlement;
    follow(computerUseService.settleTurn(chatId, runId));
  }
}
