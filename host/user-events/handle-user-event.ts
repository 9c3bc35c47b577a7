import type { ChatTurnSettlement, ComputerUseNotification } from "@/api/types";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";

export interface UserEventTargets {
  readonly bridge: HostBridge;
  readonly computerUseService?: {
    handleNotification(notification: ComputerUseNotification): Promise<void>;
    settleTurn(chatId: string, runId: string): Promise<void>;
  };
}

/** What the host does with each event of its user's stream. Newer services may send others. */
export function handleUserEvent(
  { event, data }: { event: string; data: unknown },
  { bridge, computerUseService }: UserEventTargets,
): void {
  if (event === "inbox_changed") bridge.sendToAllAppWindows("user-events:inbox-changed");
  if (event === "computer_use_requested") {
    void computerUseService?.handleNotification(data as ComputerUseNotification);
  }
  if (event === "chat_turn_settled") {
    const { chatId, runId } = data as ChatTurnSettlement;
    void computerUseService?.settleTurn(chatId, runId);
  }
}
