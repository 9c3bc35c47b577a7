import { type AnyRouteMatch, useRouter } from "@tanstack/react-router";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { type NavigateFromHere, useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { typeAhead } from "@/client/core/ui/type-ahead";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type CanvasCreationOptions, useCreateCanvas } from "./use-create-canvas";

export interface NewCanvasOptions
  extends Omit<CanvasCreationOptions, "defaultChatModel" | "spaceKey">,
    MemoNavigationOptions {
  /** From where the button was pressed, when something else had to be done first. */
  readonly navigate?: NavigateFromHere;
}

/** One for the window: a second click or a message of the host must not record into two canvases. */
let isCreatingForRecording = false;

/**
 * Creates a canvas, opens it and hands its page what to do first. Whoever has gone on elsewhere meanwhile stays there:
 * only a recording leads to its page all the same, where it begins. A failure is shown to the user and then thrown, for
 * callers that keep what was entered.
 */
export function useCreateCanvasAndNavigate(): (options?: NewCanvasOptions) => Promise<void> {
  const createCanvas = useCreateCanvas();
  const router = useRouter();
  const navigateFromHere = useNavigateFromHere();

  const createAndOpen = async ({
    calendarEventId,
    calendarEventCalendarId,
    canvasType,
    chatMode = "read_write",
    folderId,
    permissions,
    title,
    updateSource,
    navigate = navigateFromHere(),
    ...pageOptions
  }: NewCanvasOptions) => {
    const { initialChatMessage = [], llmConfig, panelSpaceKey, autoStartRecording } = pageOptions;
    // With a message there is a field that keeps it until the canvas is there.
    const typing = initialChatMessage.length > 0 ? undefined : typeAhead();
    const canvas = await createCanvas({
      calendarEventId,
      calendarEventCalendarId,
      canvasType,
      chatMode,
      defaultChatModel: initialChatMessage.length > 0 ? llmConfig?.model?.value : undefined,
      folderId,
      spaceKey: panelSpaceKey,
      permissions,
      title,
      updateSource,
    }).catch((error) => {
      typing?.end();
      tell(error);
    });
    const target = {
      to: "/m/$canvasId",
      params: { canvasId: canvas.id },
      state: { memoNavigationData: { [canvas.id]: pageOptions } },
    } as const;
    // Until the page is there nobody but the caller has the message: it stays there when the connection breaks now.
    if (initialChatMessage.length > 0) await router.preloadRoute(target).then(expectPage).catch(tell);
    typing?.handOver();
    if (autoStartRecording) return router.navigate(target).finally(typing?.endSoon);
    if (await navigate(target)) return typing?.endSoon();
    typing?.waitFor(() => router.latestLocation.pathname.endsWith(canvas.id));
    if (initialChatMessage.length === 0) return undefined;
    const open = () => void router.navigate({ to: "/m/$canvasId", params: { canvasId: canvas.id } });
    const { beginChatFromHere } = await import("./begin-chat-from-here");
    return beginChatFromHere(canvas.id, pageOptions, open);
  };

  return (options = {}) =>
    options.autoStartRecording ? startRecording(() => createAndOpen(options)) : createAndOpen(options);
}

function tell(error: unknown): never {
  showErrorToast(error);
  throw error;
}

/** Fails as the page that was loaded ahead would. */
function expectPage(matches: readonly AnyRouteMatch[] = []): void {
  const failed = matches.find(({ status }) => status === "error");
  if (failed) throw failed.error;
}

async function startRecording(createAndOpen: () => Promise<void>): Promise<void> {
  if (isCreatingForRecording) return;
  isCreatingForRecording = true;
  // The host holds back its own prompts for the meeting.
  appBridge.send("recording-start-requested");
  try {
    await createAndOpen();
  } finally {
    isCreatingForRecording = false;
  }
}
