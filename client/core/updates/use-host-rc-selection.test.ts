/*
 * Plays the desktop host for the hook: the test holds back the answer to the first question and
 * sends update events around it, so that it decides which arrives first.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { desktopHost } from "@/client/testing/desktop-host";
import type { RcChannelSelection } from "@/shared/bridge/payloads/updates";
import { useHostRcSelection } from "./use-host-rc-selection";

const selectionOf = (userId: string, optedIn: boolean) => ({ userId, eligible: true, optedIn });

test("a popout window goes by the newest selection, and only by its own person's", async () => {
  let answer = (_selection: RcChannelSelection) => {};
  desktopHost.answer("get-rc-channel-selection", () => new Promise((resolve) => (answer = resolve)));
  const { result, rerender } = await renderHook((userId: string = "ana") => useHostRcSelection(true, userId));
  desktopHost.tell("rc-channel-selection-updated", selectionOf("ana", true));
  await expect.poll(() => result.current).toEqual(selectionOf("ana", true));
  // The late answer says false, but the event before it said true, and the newer event must stand.
  answer(selectionOf("ana", false));
  await rerender("ana");
  expect(result.current).toEqual(selectionOf("ana", true));

  await rerender("ben");
  expect(result.current).toBeNull();
  // An event about ana is dropped for ben; his own then shows.
  desktopHost.tell("rc-channel-selection-updated", selectionOf("ana", true));
  desktopHost.tell("rc-channel-selection-updated", selectionOf("ben", false));
  await expect.poll(() => result.current).toEqual(selectionOf("ben", false));
});
