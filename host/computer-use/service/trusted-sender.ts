import type { Sender } from "@/host/bridge-channels/host-bridge";

/** Only where the user works may anything be changed about the desktop. The bridge has refused foreign pages already. */
export function assertTrustedAppSender({ kind }: Pick<Sender, "kind">): void {
  if (kind === "secondary") throw new Error("Computer Use IPC requires a registered app window");
}
