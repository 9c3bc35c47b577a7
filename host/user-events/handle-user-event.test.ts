/*
 * Rejects both computer-use calls and expects one log line for each event, since `handleUserEvent`
 * returns nothing that a caller could await or catch.
 */
import { expect, test } from "vitest";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { settled } from "@/host/platform/memory/memory-clock";
import { handleUserEvent } from "./handle-user-event";

test.each([
  { event: "computer_use_requested", data: { requestId: "request_1" } },
  { event: "chat_turn_settled", data: { chatId: "chat_1", runId: "run_1" } },
])("what goes wrong with $event is in the log, not the end of the host", async ({ event, data }) => {
  const log = recordingLog();
  const fail = () => Promise.reject(new Error("no answer"));
  const computerUseService = { handleNotification: fail, settleTurn: fail };
  // Neither event goes to the bridge, so an empty object is enough here.
  handleUserEvent({ event, data }, { bridge: {} as HostBridge, log, computerUseService });
  // The log line is written in a later microtask, after the call has returned.
  await settled();
  expect(log.lines).toMatchObject([{ message: "Failed to handle a user event", fields: { event } }]);
});
