import { useRouter } from "@tanstack/react-router";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { redactAddress } from "@/shared/address/redact-address";
import type { CanvasTarget } from "@/shared/bridge/channels";

/** Does in the main window what its user asked for outside the page: in menus, by links and on notifications. */
export function MainWindowCommandHandler() {
  useCreationCommands();
  useNavigationCommands();
  return null;
}

function useCreationCommands(): void {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const create = (...options: Parameters<typeof createCanvasAndNavigate>) =>
    createCanvasAndNavigate(...options).catch(() => {
      // The user has been told.
    });

  useBridgeEvent("new-memo", () => create({ autoStartRecording: false, initialLayoutMode: "split" }));
  useBridgeEvent("new-chat", () =>
    create({ canvasType: "chat", autoStartRecording: false, focusChatInput: true }),
  );
  useBridgeEvent("new-memo-with-recording", () => create({ autoStartRecording: true }));
}

function useNavigationCommands(): void {
  const router = useRouter();
  const path = () => router.state.location.pathname;

  useBridgeEvent("new-agent", () => void router.navigate({ href: "/agents?create=true" }));
  useBridgeEvent("navigate-to-canvas", (target) => {
    const { canvasId, chatId } = target;
    void router.navigate({
      to: "/m/$canvasId",
      params: { canvasId },
      search: chatId ? { chatId } : {},
      state: { memoNavigationData: { [canvasId]: canvasPageOptions(target) } },
    });
  });
  useBridgeEvent("app-deeplink", ({ route }) => {
    appBridge.logger.info(`Navigating from deeplink: ${redactAddress(route)}`);
    void router.navigate({ href: route });
  });
  useBridgeEvent("open-settings", () => {
    if (!path().startsWith("/settings")) void router.navigate({ to: "/settings/account/profile" });
  });
  useBridgeEvent("open-dev-settings", () => {
    void router.navigate({ to: path() === "/debug" ? "/" : "/debug" });
  });
}

function canvasPageOptions({ focusChatInput, initialPrompt }: CanvasTarget): MemoNavigationOptions {
  if (!initialPrompt) return { focusChatInput };
  return { focusChatInput, initialChatMessage: [{ type: "text", text: initialPrompt }] };
}
