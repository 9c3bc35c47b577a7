/*
 * Boils the state of a chat down to a status, its latest texts and one sentence that can be
 * spoken. The texts are gathered once, uncut, and then used twice: shortened one by one for the
 * fields, and worked into the sentence, which has its own smaller limit. A failure outranks
 * running, and running outranks idle, in the status and the sentence alike.
 */
import type { ChatMessage } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";

/** What the voice model learns about the chat. */
export interface VoiceChatStatus {
  readonly status: "failed" | "running" | "idle";
  readonly is_running: boolean;
  readonly latest_user_message: string | null;
  readonly latest_assistant_message: string | null;
  readonly latest_progress_message: string | null;
  readonly failure_message: string | null;
  readonly spoken_summary: string;
}

type SummarizedTexts = Record<"failure" | "assistant" | "progress" | "user", string | undefined> & {
  readonly isRunning: boolean;
};

const STATUS_LIMIT = 4000;
/** People listen to no more than a few sentences. */
const SPEECH_LIMIT = 600;

export function readVoiceChatStatus(chat: ChatState, isLoading: boolean): VoiceChatStatus {
  // Pending messages go last, so they count as newer than the others.
  const messages = [...chat.messages, ...chat.pendingMessages];
  // Finds the newest text that isn't blank, so an answer that has no words yet gives way to the
  // one before it.
  const latest = (role: ChatMessage["role"]) =>
    messages
      .filter((message) => message.role === role)
      .map(textOf)
      .findLast((text) => text !== "");
  const progress = chat.events.findLast(({ data }) => data.type === "progress")?.data;
  const failed = chat.failedMessage ?? chat.unsentMessages.at(-1);
  // A failure rules out running even while isLoading is true, so is_running agrees with the
  // status.
  const isRunning = isLoading && !failed;
  const texts = {
    failure: failed && (failed.errorMessage || "The message wasn't answered."),
    assistant: latest("assistant"),
    progress: progress?.type === "progress" ? progress.text : undefined,
    user: latest("user"),
    isRunning,
  };
  return {
    status: failed ? "failed" : isRunning ? "running" : "idle",
    is_running: isRunning,
    latest_user_message: shorten(texts.user, STATUS_LIMIT),
    latest_assistant_message: shorten(texts.assistant, STATUS_LIMIT),
    latest_progress_message: shorten(texts.progress, STATUS_LIMIT),
    failure_message: shorten(texts.failure, STATUS_LIMIT),
    spoken_summary: spokenChatStatusSummary(texts),
  };
}

/** One sentence that says how the chat stands. */
export function spokenChatStatusSummary(texts: SummarizedTexts): string {
  // The lead-in counts towards the limit too. The summary always has words, so the empty string
  // only satisfies the type.
  return shorten(summarize(texts), SPEECH_LIMIT) ?? "";
}

/**
 * The order of the checks is the ranking. Progress counts only while running, where it beats the
 * answer; the user's words are told only when idle without an answer.
 */
function summarize({ failure, isRunning, assistant, progress, user }: SummarizedTexts): string {
  if (failure) return `The last Korvel task failed: ${failure}`;
  if (isRunning) {
    if (progress) return `Korvel is still working. Latest update: ${progress}`;
    if (assistant) return `Korvel is still working. The latest visible response is: ${assistant}`;
    return "Korvel is still working. I don't have a more detailed progress update yet.";
  }
  if (assistant) return `Korvel does not appear to be running now. The latest answer says: ${assistant}`;
  if (user) return `Korvel does not appear to be running now. The latest message was: ${user}`;
  return "There is no visible Korvel task in this chat yet.";
}

/**
 * A block that isn't text leaves an empty place, so "a", an image and "b" give two spaces in a
 * row, which shorten later makes one.
 */
function textOf({ content }: ChatMessage): string {
  return content
    .map((block) => (block.type === "text" ? block.text : ""))
    .join(" ")
    .trim();
}

/**
 * The limit includes the ellipsis: 700 characters with a limit of 600 become 599 and "…". Missing
 * or blank text gives null.
 */
function shorten(text: string | undefined, limit: number): string | null {
  const line = text?.replaceAll(/\s+/g, " ").trim();
  if (!line) return null;
  return line.length > limit ? `${line.slice(0, limit - 1)}…` : line;
}
