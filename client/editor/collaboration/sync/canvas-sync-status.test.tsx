/*
 * Checks the wording of the status card for each mix of connection, change count and local copy,
 * then how avatars are grouped when people outnumber the places. The connection states come from
 * the same functions that the status hook uses, and the people pass through collaboratingPeople,
 * so the fixtures have the shapes the components meet in use.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { CanvasCollaborator } from "@/client/editor/collaboration/carets/use-canvas-collaborators";
import { openView } from "@/client/testing/open-view";
import { CanvasSyncStatusDetails } from "./canvas-sync-status-details";
import { collaboratingPeople } from "./collaborating-people";
import { CollaboratorAvatars } from "./collaborator-avatars";
import { CONNECTING, connected, disconnected } from "./connection-details";

const now = new Date("2027-01-04T09:00:00Z");
/**
 * Built in the order a real connection goes through: connecting, connected, then lost.
 */
const online = connected(CONNECTING, now);
const offline = disconnected(online, now);

test.each([
  [online, 0, true, "Changes will save automatically."],
  [offline, 1, true, "1 change saved locally. Will sync when reconnected."],
  [offline, 3, true, "3 changes saved locally. Will sync when reconnected."],
  [offline, 0, true, "Changes will be saved locally and synced when reconnected."],
  [
    offline,
    2,
    false,
    "2 changes not saved yet. Keep this page open: changes will be saved when reconnected.",
  ],
])("the details say what becomes of changes", async (connectionDetails, unsyncedMessages, isKept, text) => {
  const details = { connectionDetails, unsyncedMessages, isKeptLocally: isKept };
  const screen = await render(<CanvasSyncStatusDetails {...details} />);
  await expect.element(screen.getByText(text)).toBeVisible();
  const reload = screen.getByRole("button", { name: "Force reload" });
  // The button depends on the status "disconnected". The cases hold only connected and
  // disconnected states, so isConnected is enough to tell which to expect.
  expect(reload.elements()).toHaveLength(connectionDetails.isConnected ? 0 : 1);
});

/**
 * The person's id follows from the client's unless given, which lets two clients belong to one
 * person.
 */
const collaborator = (clientId: number, id = `user_${clientId}`): CanvasCollaborator => ({
  clientId,
  id,
  name: `Person ${clientId}`,
  color: "#bbf7d0",
});

test("eight people are seven avatars and a number that lists the last one", async () => {
  const goTo = vi.fn();
  // Clients 0 to 8 are nine people. Leaving out user_8 makes eight, and client 20 is a second
  // window of user_3, so it adds nobody.
  const windows = [...Array(9).keys()].map((index) => collaborator(index));
  const people = collaboratingPeople([...windows, collaborator(20, "user_3")], "user_8");
  // A window, since the pointer may rest on an avatar for long enough to open its card, which links to the person.
  const screen = await openView(<CollaboratorAvatars people={people} goTo={goTo} collapseOnNarrow={false} />);
  // Eight people give seven avatars, and one is left for the number.
  expect(screen.getByRole("button", { name: /^Go to / }).elements()).toHaveLength(7);
  await screen.getByRole("button", { name: "Show 1 more" }).click();
  // People are sorted by name, so Person 7 is the one beyond the seventh place.
  await screen.getByRole("button", { name: "Person 7" }).click();
  expect(goTo).toHaveBeenCalledWith("user_7");
});
