/*
 * Mounts a small component that looks up a canvas's provider, and follows the open documents from
 * a signed-in user through an announced session change to a session without one.
 */
import { getDefaultStore } from "jotai";
import { expect, test, vi } from "vitest";
import { sessionAtom } from "@/client/core/session/session";
import { announceSessionChange } from "@/client/core/session/session-change";
import { openView } from "@/client/testing/open-view";
import { useLiveCanvasProvider } from "./use-collaboration-provider";
import { KorvelCollaborationProvider } from "./window-collaboration";

// A new key mounts the component anew, so each rerender looks the provider up again.
test("a window from which somebody signed out keeps none of their documents open", async () => {
  vi.spyOn(globalThis, "fetch").mockResolvedValue(new Response(null, { status: 401 }));
  const openDocuments = () => [...KorvelCollaborationProvider.aliveInstances.keys()];
  const screen = await openView(<CanvasBar key="before" />, { user: {} });
  await expect.poll(openDocuments).toHaveLength(1);

  announceSessionChange();
  // The page is still there, and its views haven't heard yet.
  await screen.rerender(<CanvasBar key="leaving" />);
  await expect.poll(openDocuments).toHaveLength(1);
  const store = getDefaultStore();
  // Without a user the lookup gets no organisation and returns null, so nothing is opened again.
  store.set(sessionAtom, { ...store.get(sessionAtom), user: null });
  await screen.rerender(<CanvasBar key="left" />);
  expect(openDocuments()).toEqual([]);
});

function CanvasBar() {
  useLiveCanvasProvider("memo_1", "org_1");
  return null;
}
