import { type AnyRouteMatch, useRouter } from "@tanstack/react-router";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { typeAhead } from "./type-ahead";
import { type CanvasCreationOptions, useCreateCanvas } from "./use-create-canvas";

export type NewCanvasOptions = Omit<CanvasCreationOptions, "defaultChatModel" | "spaceKey"> &
  MemoNavigationOptions;

/** One for the window: a second click or a message of the host must not record into two canvases. */
let isCreatingForRecording = false;

/**
 * Creates a canvas, opens it and hands its page what to do first. A failure is shown to the user and then thrown, for
 * callers that keep what was entered.
 */
export function useCreateCanvasAndNavigate(): (options?: NewCanvasOptions) => Promise<void> {
  const createCanvas = useCreateCanvas();
  const router = useRouter();

  const createAndOpen = async ({
    calendarEventId,
    calendarEventCalendarId,
    canvasType,
    chatMode = "read_write",
    folderId,
    permissions,
    title,
    updateSource,
    ...pageOptions
  }: NewCanvasOptions) => {
    const { initialChatMessage = [], llmConfig, panelSpaceKey } = pageOptions;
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
    await router.navigate(target).finally(typing?.endSoon);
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
