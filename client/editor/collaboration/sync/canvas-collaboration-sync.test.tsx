/*
 * Runs CanvasCollaborationSync in a real page against a fake service and checks which reads a
 * collaboration event sets off. The pages hold ordinary queries, so an invalidated one is asked
 * for again and shows up as new text or as one more request. No server connects: each test takes
 * the provider from aliveInstances once the canvas has been read and sets its synced state by
 * hand.
 */
import { useQuery } from "@tanstack/react-query";
import { expect, test, vi } from "vitest";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { chatListQueryOptions } from "@/client/core/queries/chats";
import { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { CanvasCollaborationSync } from "./canvas-collaboration-sync";

const CANVAS = "GET /canvas/memo_1";

function CanvasPage() {
  const { data } = useQuery(canvasQueryOptions("memo_1"));
  return data ? <CanvasCollaborationSync canvasId="memo_1" /> : null;
}

function Chats() {
  const { data } = useQuery(chatListQueryOptions("memo_1"));
  return <p>{data?.data.map(({ title }) => title).join() || "No chats"}</p>;
}

test("a chat that a colleague began while the document took its time to open is there", async () => {
  const service = fakeService({
    [CANVAS]: { data: { id: "memo_1", organization_id: "org_1" } },
    "GET /chats": { data: [], page_info: {} },
  });
  const view = await openView(
    <>
      <CanvasPage />
      <Chats />
    </>,
    { user: {} },
  );
  await expect.element(view.getByText("No chats")).toBeVisible();
  await expect.poll(() => KorvelCollaborationProvider.aliveInstances.size).toBe(1);
  const [provider] = KorvelCollaborationProvider.aliveInstances.values();
  // The answer changes after the empty list is on screen, so "Dates" can only come from a second
  // read.
  service.answers["GET /chats"] = { data: [{ id: "chat_1", title: "Dates" }], page_info: {} };
  const now = performance.now();
  // Moves the clock 5000 ms on, past the 1000 ms within which a sync counts as just opened.
  // Without it the sync would refresh the canvas and its action items but not its chats. The
  // effect that noted the start has run by now, as the provider exists.
  const clock = vi.spyOn(performance, "now").mockReturnValue(now + 5000);
  if (provider) provider.synced = true;
  await expect.element(view.getByText("Dates")).toBeVisible();
  clock.mockRestore();
});

test("what changed unheard is read with each connection, and when rights change", async () => {
  const service = fakeService({ [CANVAS]: { data: { id: "memo_1", organization_id: "org_1" } } });
  await openView(<CanvasPage />, { user: {} });
  const timesRead = () => service.asked().filter((request) => request === CANVAS).length;
  await expect.poll(() => KorvelCollaborationProvider.aliveInstances.size).toBe(1);
  expect(timesRead()).toBe(1);
  const [provider] = KorvelCollaborationProvider.aliveInstances.values();
  // Synced has to fall to false first, since only a change to true tells the listeners. The
  // opening read counts as 1, so the rounds end at 2 and 3.
  for (const connection of [1, 2]) {
    if (provider) provider.synced = false;
    if (provider) provider.synced = true;
    await expect.poll(timesRead).toBe(1 + connection);
  }

  // The service lets the person go on with other rights.
  provider?.authenticatedHandler("readonly");
  // The provider is still synced here, so the new authentication leads to a fourth read; while
  // unsynced it would be passed over.
  await expect.poll(timesRead).toBe(4);
});
