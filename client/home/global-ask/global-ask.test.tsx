/*
 * Runs the whole page in a browser against a fake service and a fake desktop host. `openWindow`
 * sets up the answers and renders the page; a test then types or clicks like a user, and checks
 * which requests went out and which messages the host heard. Hiding takes two steps, as the page
 * only asks for it: the test itself plays the host and tells the page that it was hidden or shown.
 * The last test needs no page and checks the stepping alone.
 */
import "@/client/testing/desktop-host";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { getChatState } from "@/client/chat/store/canvas-states";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { liveStreams } from "@/client/testing/live-stream";
import { openView } from "@/client/testing/open-view";
import { GlobalAskPage } from "./global-ask-page";
import { NEW_CHAT, nextSelection } from "./global-ask-selection";

desktopHost.answer("get-access-token", () => "token");

const CHAT = { id: "chat_1", canvas_id: "memo_1", is_shared: false };
const CREATED = { id: "memo_1", title: "", canvas_type: "chat", default_chat: CHAT };
const POST = "POST /chats/chat_1/messages";
/**
 * A locator searches anew whenever it is used, so this one can be shared by tests that each render
 * their own page.
 */
const input = page.getByRole("textbox", { name: "Ask Korvel" });

/**
 * `memo_1` is the canvas that a new question creates, with `chat_1` as its chat. `memo_2` stands
 * in the recents, but its default chat names `memo_3`, which is what the test of a foreign chat
 * relies on. Tests replace single answers on the returned service.
 */
async function openWindow(features: Record<string, boolean> = { global_ask_korvel_window: true }) {
  const streams = liveStreams();
  const service = fakeService({
    "GET /canvas/": { data: [{ id: "memo_2", title: "Plans", canvas_type: "chat" }], page_info: {} },
    "GET /canvas/memo_1": { data: CREATED },
    "GET /canvas/memo_2": { data: { id: "memo_2", title: "Plans", canvas_type: "chat" } },
    "GET /canvas/memo_2/default_chat": { data: { id: "chat_3", canvas_id: "memo_3" } },
    "GET /chats/chat_1/stream": streams.answer,
    "POST /canvas/": { data: CREATED },
    "POST /canvas/memo_1/view": { data: null },
    [POST]: { data: null },
  });
  await openView(<GlobalAskPage />, { user: {}, features });
  return service;
}

test("a question is asked although its window was hidden before the chat was there", async () => {
  const service = await openWindow();
  // Replaced by the promise's `resolve` once the request arrives, so the test decides when the
  // canvas is there. It must wait for the request first, or it would call this empty function.
  let create = (_: Response) => {};
  service.answers["POST /canvas/"] = () =>
    new Promise((resolve) => {
      create = resolve;
    });
  await userEvent.click(input);
  await userEvent.keyboard("Who owns it?{Enter}");
  await expect.poll(service.asked).toContain("POST /canvas/");
  await userEvent.keyboard("{Escape}");
  expect(desktopHost.heard("global-ask-window:hide")).toHaveLength(1);
  // This raises the provider's visit count while `ask` still waits. When the canvas arrives, the
  // counts differ: the question is sent, but its chat isn't shown.
  desktopHost.tell("global-ask-window:hidden");
  create(Response.json({ data: CREATED }));
  await expect.poll(service.asked).toContain(POST);
  // The next question has the window to itself.
  await expect.element(input).toBeEmptyDOMElement();
  await expect.element(page.getByText("New canvas will be created on submit")).toBeVisible();
});

test("a link in a message opens in the main window", async () => {
  await openWindow();
  await userEvent.click(input);
  // The doubled bracket is how `keyboard` types a single `[`; the message reads `See [the
  // plan](/m/memo_2)`.
  await userEvent.keyboard("See [[the plan](/m/memo_2){Enter}");
  await page.getByLabelText("Messages").getByRole("link", { name: "the plan" }).click();
  await expect.poll(() => desktopHost.heard("global-ask-window:navigate")).toEqual([{ href: "/m/memo_2" }]);
});

test("the answer comes in place, and Enter with a modifier leads to the main window", async () => {
  const service = await openWindow();
  await userEvent.click(input);
  await userEvent.keyboard("Who owns it?{Enter}");
  await expect.poll(service.asked).toContain(POST);
  await expect.element(page.getByLabelText("Messages").getByText("Who owns it?").first()).toBeVisible();
  // Messages can't be edited in this window, so the button must be absent, not just hidden.
  expect(page.getByRole("button", { name: "Edit message" }).query()).toBeNull();
  // The chat must be known before this key can open anything, which the visible message above
  // makes sure of.
  await userEvent.keyboard("{Control>}{Enter}{/Control}");
  await vi.waitFor(() =>
    expect(desktopHost.heard("global-ask-window:open-canvas")).toEqual([
      { canvasId: "memo_1", chatId: "chat_1" },
    ]),
  );
});

test("the question about sharing gets its keys, and the window stays", async () => {
  const service = await openWindow();
  service.answers["GET /users"] = { data: [{ id: "user_ben", full_name: "Ben Okafor" }], page_info: {} };
  // The preflight names somebody without access, which holds the message back and brings up the
  // dialog.
  service.answers["POST /chats/chat_1/messages/preflight"] = {
    data: { can_share: true, users_without_access: [{ id: "user_ben", full_name: "Ben Okafor" }] },
  };
  const hidden = () => desktopHost.heard("global-ask-window:hide").length;
  const opened = () => desktopHost.heard("global-ask-window:open-canvas").length;
  // Both counts are compared with their values from before, so the test covers just what the
  // dialog's keys cause.
  const before = [hidden(), opened()];
  await userEvent.click(input);
  await userEvent.keyboard("@ben");
  await page.getByRole("option", { name: "Ben Okafor" }).click();
  await userEvent.keyboard("look{Enter}");
  const question = page.getByRole("dialog");
  await expect.element(question).toHaveFocus();
  // Escape belongs to the dialog here: it closes, the window stays, and the focus goes back to the
  // input. The text is still there, so Enter alone asks again.
  await userEvent.keyboard("{Escape}");
  await expect.element(question).not.toBeInTheDocument();
  await expect.element(input).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(question).toHaveFocus();
  // In the dialog this combination sends the message. The unchanged counts below show that it
  // didn't also open the canvas in the main window.
  await userEvent.keyboard("{Control>}{Enter}{/Control}");
  await expect.poll(service.asked).toContain(POST);
  expect([hidden(), opened()]).toEqual(before);
});

test("a question that names somebody without access waits in the window that was hidden meanwhile", async () => {
  const service = await openWindow();
  let check = (_: Response) => {};
  service.answers["POST /chats/chat_1/messages/preflight"] = () =>
    new Promise((resolve) => {
      check = resolve;
    });
  await userEvent.click(input);
  await userEvent.keyboard("Ask <user:user_ben/Ben>{Enter}");
  await expect.poll(service.asked).toContain("POST /chats/chat_1/messages/preflight");
  // Hidden while the preflight is still open, so the provider finds a changed visit when the
  // message turns out not to be sent, and keeps its place in `waiting`.
  desktopHost.tell("global-ask-window:hidden");
  const users = [{ id: "user_ben", full_name: "Ben Okafor" }];
  check(Response.json({ data: { can_share: true, users_without_access: users } }));
  // Waits until the message is really held. Telling the page that it is shown any earlier would
  // find nothing waiting, and no dialog would appear.
  await expect.poll(() => getChatState("memo_1", "chat_1")?.heldMessage).toBeDefined();
  desktopHost.tell("global-ask-window:shown");
  await expect.element(page.getByRole("dialog")).toHaveTextContent("Ben Okafor");
});

test("a canvas whose chat isn't its own isn't shown", async () => {
  await openWindow();
  // Both requests succeed here; the view refuses because the chat's `canvas_id` is `memo_3`. With
  // no error to quote, it falls back to the general advice.
  await page.getByRole("button", { name: "Plans" }).click();
  await expect.element(page.getByText("Couldn't load this canvas")).toBeVisible();
  await expect.element(page.getByText("Please try again.")).toBeVisible();
});

test("where it isn't switched on it leads to the main window", async () => {
  // Without any flags the page shows its notice, and Escape must still ask the host to hide the
  // window.
  await openWindow({});
  const hides = desktopHost.heard("global-ask-window:hide").length;
  await userEvent.keyboard("{Escape}");
  expect(desktopHost.heard("global-ask-window:hide")).toHaveLength(hides + 1);
  await page.getByRole("button", { name: "Open Korvel" }).click();
  expect(desktopHost.heard("global-ask-window:open-main-app")).toHaveLength(1);
});

test("steps through the list end at both ends", () => {
  // The order is new chat, `a`, `b`, at places 0 to 2. A step up from 0 gives -1 and is held at 0;
  // a step down from 2 gives 3 and is held at 2. An unknown id is treated as place 0, so a step
  // down reaches `a`.
  const ids = ["a", "b"];
  const b = { type: "canvas", canvasId: "b" } as const;
  expect(nextSelection(NEW_CHAT, ids, -1)).toEqual(NEW_CHAT);
  expect(nextSelection(b, ids, 1)).toEqual(b);
  // A chat that left the list counts as its beginning.
  expect(nextSelection({ type: "canvas", canvasId: "gone" }, ids, 1)).toEqual({ ...b, canvasId: "a" });
});
