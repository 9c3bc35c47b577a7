/*
 * Renders the details of one calendar event against a fake service and checks what they ask of it.
 * The first test changes the answers as it goes: no canvas, then one with a pending invitation,
 * then one with a further editor, with a refused save before an accepted one. The second has a
 * canvas from the start and turns the chat on. The event, the card item and the canvas builder are
 * shared, while the service's answers belong to each test.
 */
import "@/client/testing/desktop-host";
import { expect, test, vi } from "vitest";
import type { CalendarEvent, Canvas, CanvasPermission } from "@/api/types";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";
import { CalendarEventDetails } from "./calendar-event-details";

desktopHost.answer("get-access-token", () => "token");

const EVENT: CalendarEvent = {
  id: "event_1",
  cross_calendar_occurrence_id: "occurrence_1",
  provider: "google",
  title: "Beta questions",
  start_at: "2027-01-01T09:00:00Z",
  end_at: "2027-01-01T10:00:00Z",
  guests: [{ email: "kim@halden.example", response_status: "accepted", user: null }],
};
const ITEM: NotificationItem = {
  type: "incoming-calendar-event",
  calendarEvent: EVENT,
  uuid: "card",
  isMicActive: false,
};
const invitation: CanvasPermission = {
  grantee_type: "pending_invitation",
  email: "kim@halden.example",
  permission_level: "viewer",
  mutable: true,
};
/**
 * Without arguments the canvas has an empty permission list, so nobody is left to invite.
 */
const canvasWith = (...permissions: CanvasPermission[]): Canvas => ({
  id: "memo_1",
  organization_id: "org_1",
  type: "detailed",
  canvas_type: "meeting",
  current_permission_level: "owner",
  permissions,
});

function openDetails({ isChatDisabled = true } = {}) {
  return openView(
    <CalendarEventDetails
      item={ITEM}
      isChatDisabled={isChatDisabled}
      onMenuOpenChange={() => {}}
      onRecordedChange={() => {}}
    />,
    { user: ana, features: {} },
  );
}

test("a card looks for its canvas until there is one, and invites without losing others' changes", async () => {
  const service = fakeService({ "GET /canvas/": { data: [] } });
  const screen = await openDetails();
  // The first answer is empty, so the search repeats every 500 ms; a second request shows that it
  // didn't give up.
  await vi.waitFor(() => expect(service.asked().length).toBeGreaterThan(1));
  // The occurrence id goes before the event's own id, so event_1 must not be what is searched for.
  expect(new URL(service.requests[0]?.url ?? "").search).toContain("calendar_event_external_id=occurrence_1");

  const canvas = canvasWith(invitation);
  service.answers["GET /canvas/"] = { data: [canvas] };
  service.answers["GET /canvas/memo_1"] = { data: canvas };
  const button = screen.getByRole("button", { name: "Send invite" });
  await expect.element(button).toBeVisible();

  // Meanwhile somebody else lets Ben in.
  const ben: CanvasPermission = {
    grantee_type: "user",
    grantee_user: { id: "ben", email: "ben@northwind.example" },
    permission_level: "editor",
    mutable: true,
  };
  service.answers["GET /canvas/memo_1"] = { data: canvasWith(invitation, ben) };
  await button.click();
  // The service refuses: the button may be pressed again.
  await vi.waitFor(() => expect(service.asked()).toContain("PUT /canvas/memo_1/permissions"));
  // The button is disabled while a save runs and after one succeeds; a refusal leaves neither
  // state behind.
  await expect.element(button).toBeEnabled();

  let sent: unknown;
  // A function as the answer lets the test keep the request's body.
  service.answers["PUT /canvas/memo_1/permissions"] = async (request: Request) => {
    sent = await request.json();
    return Response.json({ data: canvasWith(invitation, ben) });
  };
  await button.click();
  await expect.element(screen.getByText("Invite sent to kim@halden.example")).toBeVisible();
  // The editor was added to the answer after the card had drawn its button, yet must be in what is
  // sent. An array has to match in length too, so a lost or extra grantee fails here.
  expect(sent).toMatchObject({
    permissions: [
      { email: "kim@halden.example", send_invitation: true },
      { grantee_user_id: "ben", permission_level: "editor" },
    ],
  });
});

test("a meeting without a chat that only reads gets one, once", async () => {
  const canvas = canvasWith();
  // The only chat in the list below can write, so the search for a read_only one finds nothing and
  // this one is created.
  const chat = { id: "chat_1", canvas_id: "memo_1", is_shared: false, mode: "read_only" };
  const service = fakeService({
    "GET /canvas/": { data: [canvas] },
    "GET /canvas/memo_1": { data: canvas },
    "GET /chats": { data: [{ ...chat, id: "chat_0", mode: "read_write" }] },
    "POST /chats": { data: chat },
  });
  const screen = await openDetails({ isChatDisabled: false });
  // The chat renders nothing until it has been found or made, so the requests are counted after
  // that.
  await expect.element(screen.getByRole("textbox")).toBeVisible();
  expect(service.asked().filter((request) => request === "POST /chats")).toHaveLength(1);
});
