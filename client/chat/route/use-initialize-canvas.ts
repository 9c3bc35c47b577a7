import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import type { Canvas, Chat } from "@/api/types";
import { sendFirstMessage } from "@/client/chat/composer/first-message";
import {
  addChatToCanvasState,
  getCanvasState,
  seedCanvasState,
  syncChatSettings,
} from "@/client/chat/store/canvas-states";
import { takeInitialMessage } from "@/client/chat/store/chat-storage";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { useTestCallModal } from "@/client/core/ui/test-call-modal";
import { useStartRecording } from "@/client/things/recording/start/use-start-recording";

/** Lets people see the new canvas before the dialog of the test call covers it. */
const TEST_CALL_DELAY_MS = 500;

interface InitializeCanvasOptions extends MemoNavigationOptions {
  readonly canvas: Canvas;
  readonly chat: Chat | null;
}

/**
 * Keeps the store in step with the canvas and chat in view, and does once what was asked of the page: it posts the
 * first message or starts a recording.
 */
export function useInitializeCanvas({ canvas, chat, ...options }: InitializeCanvasOptions) {
  const { setCanvasTitle, postCanvasMessage } = canvasChatActions(canvas.id);
  const startRecording = useStartRecording();
  const { openTestCallModal } = useTestCallModal();
  /** The address forgets what was asked as soon as it was read. */
  const asked = useRef<MemoNavigationOptions>(options);
  const seen = useRef<MemoNavigationOptions>(options);
  const chatId = chat?.id;

  const keepStore = useEffectEvent(() => {
    if (!getCanvasState(canvas.id)?.id) seedCanvasState(canvas, chat);
    if (!chat) return;
    addChatToCanvasState(canvas.id, chat);
    syncChatSettings(canvas.id, chat);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what the store takes over.
  useLayoutEffect(() => keepStore(), [canvas.id, chatId, chat?.mode, chat?.model, chat?.is_shared]);

  const postFirstMessage = useEffectEvent((id: string) => {
    const { initialChatMessage = [], llmConfig } = asked.current;
    asked.current = { ...asked.current, initialChatMessage: undefined };
    if (initialChatMessage.length === 0) return;
    takeInitialMessage(id);
    void sendFirstMessage({ canvasId: canvas.id, chatId: id }, initialChatMessage, llmConfig);
  });

  const record = useEffectEvent(async (id: string) => {
    const { current } = asked;
    asked.current = { ...current, autoStartRecording: false };
    const isRecording = await startRecording({
      triggerProcess: current.recordingTriggerProcess,
      startedFromNotification: current.recordingStartedFromNotification,
      chatId: id,
      canvas,
      language: current.transcriptionLanguage,
      forceStopOngoingRecordings: current.forceStartRecording ?? false,
    });
    // The message would have gone out together with the recording.
    if (!isRecording) postFirstMessage(id);
  });

  const openTestCall = useEffectEvent((canvasId: string) => {
    asked.current = { ...asked.current, openTestCallModal: false };
    openTestCallModal(canvasId);
  });

  /** A page that is open already may be asked for something more. */
  const takeOver = useEffectEvent(() => {
    const before = seen.current;
    seen.current = options;
    const asksAnew =
      (options.autoStartRecording && !before.autoStartRecording) ||
      (options.forceStartRecording && !before.forceStartRecording) ||
      (options.initialChatMessage && options.initialChatMessage !== before.initialChatMessage);
    if (asksAnew) asked.current = options;
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what the page may be asked for anew.
  useEffect(() => {
    takeOver();
    if (!chatId) return;
    if (asked.current.autoStartRecording) void record(chatId);
    else postFirstMessage(chatId);
  }, [chatId, options.autoStartRecording, options.forceStartRecording, options.initialChatMessage]);

  useEffect(() => {
    if (!asked.current.openTestCallModal) return undefined;
    const timer = setTimeout(() => openTestCall(canvas.id), TEST_CALL_DELAY_MS);
    return () => clearTimeout(timer);
  }, [canvas.id]);

  return { setCanvasTitle, postCanvasMessage };
}
