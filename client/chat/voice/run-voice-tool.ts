import { VOICE_TOOLS } from "@/shared/voice/voice-tools";
import type { VoiceChatStatus } from "./voice-chat-status";

/** What the voice model can do in the chat it was called from. */
export interface VoiceTools {
  /** Says whether the chat took the message. */
  readonly onSendChatMessage: (message: { readonly message: string }) => Promise<boolean>;
  readonly readChatStatus: () => VoiceChatStatus;
  readonly readCanvasContext: () => Promise<Readonly<Record<string, string>>>;
}

/** Answers a call of the voice model; nothing for a tool that was never offered. */
export async function runVoiceTool(
  name: string | undefined,
  input: string | undefined,
  tools: VoiceTools,
): Promise<object | undefined> {
  switch (name) {
    case VOICE_TOOLS.sendMessage.name:
      return input === undefined ? undefined : sendMessage(input, tools);
    case VOICE_TOOLS.chatStatus.name:
      return tools.readChatStatus();
    case VOICE_TOOLS.canvasContext.name:
      return tools.readCanvasContext();
    default:
      return undefined;
  }
}

async function sendMessage(input: string, { onSendChatMessage }: VoiceTools) {
  try {
    const isSent = await onSendChatMessage({ message: readMessage(input) });
    return isSent
      ? { status: "sent", message: "The message was sent to the Korvel chat." }
      : { status: "rejected", message: "Korvel is not ready to receive a chat message." };
  } catch (error) {
    const message = error instanceof Error && error.message;
    return { status: "error", message: message || "Failed to send Korvel chat message." };
  }
}

function readMessage(input: string): string {
  const message = JSON.parse(input)?.message;
  const text = typeof message === "string" ? message.trim() : "";
  if (text === "") throw new Error("Missing message");
  return text;
}
