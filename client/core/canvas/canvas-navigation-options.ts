import type { LlmConfig } from "@/client/core/chat/llm-config";
import type { MessagePart } from "@/client/core/chat/message-part";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

/** What the view that opens a canvas asks of its page, once. */
export interface MemoNavigationOptions {
  readonly focusChatInput?: boolean;
  /** Posted as the first message of the canvas's chat, unless a recording starts. */
  readonly initialChatMessage?: readonly MessagePart[];
  readonly llmConfig?: LlmConfig;
  readonly initialLayoutMode?: "split";
  readonly panelSpaceKey?: string;
  readonly autoStartRecording?: boolean;
  /** The recording ends others that run. */
  readonly forceStartRecording?: boolean;
  readonly recordingTriggerProcess?: RecordingData["triggerProcess"];
  readonly recordingStartedFromNotification?: boolean;
  readonly transcriptionLanguage?: string | null;
  readonly openTestCallModal?: boolean;
}

declare module "@tanstack/react-router" {
  interface HistoryState {
    /** By canvas id. The canvas's page reads its entry once and clears it. */
    memoNavigationData?: Readonly<Record<string, MemoNavigationOptions>>;
  }
}
