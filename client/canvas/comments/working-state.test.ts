/*
 * Lays a few changed fields over a fresh shared chat and checks which label the thread then shows,
 * if any.
 */
import { expect, test } from "vitest";
import type { ChatState } from "@/client/chat/store/chat-state";
import { createChatState } from "@/client/chat/store/create-chat-state";
import { getCommentThreadWorkingState } from "./working-state";

/**
 * Holds just the two fields that the working state reads of a queued message.
 */
const queued = (will_run_agent: boolean) => [{ status: "pending", will_run_agent }] as never;
const thinking = {
  id: "m1",
  role: "assistant",
  created_at: "2026-11-02T10:00:00.000Z",
  content: [{ type: "thinking", thinking: "Let me see" }],
} as never;

// An expected undefined stands for a null result, read through ?.label. The last row leaves
// isLoading true, which proves that a halted queue outranks a running answer.
test.each<[string, Partial<ChatState>, string | undefined]>([
  ["people talk among themselves", { queuedMessages: queued(false) }, undefined],
  ["somebody has called the assistant", { queuedMessages: queued(true) }, "Working"],
  ["it begins", { isLoading: true }, "Working"],
  ["it thinks", { isLoading: true, messages: [thinking] }, "Thinking"],
  ["it waits", { isLoading: true, waitingOn: { label: "Waiting for Ben" } as never }, "Waiting for Ben"],
  ["it was stopped", { isLoading: true, queueHaltedAt: "2026-11-02T10:00:00.000Z" as never }, undefined],
])("while %s a thread says so", (_, changes, label) => {
  const thread = { ...createChatState({ id: "chat_1", is_shared: true }), ...changes };
  expect(getCommentThreadWorkingState(thread)?.label).toBe(label);
});
