/*
 * Drives the chat tabs in a browser against a fake service, with the route, the store and the
 * composer taking part. `open` prepares the answers, seeds the store and shows the page. A test
 * then works through roles and accessible names, and may replace entries of `service.answers`
 * midway to make the service change its mind. The canvas states live in jotai's default store,
 * which outlasts a view and is therefore emptied after each test.
 */
import { Outlet } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Canvas, Chat } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { ChatDraft } from "@/client/chat/composer/chat-draft";
import { validateCanvasRouteSearch } from "@/client/chat/route/canvas-route-search";
import { useCanvasRouteChat } from "@/client/chat/route/use-canvas-route-chat";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { canvasStatesAtom, getChatState, seedCanvasState } from "@/client/chat/store/canvas-states";
import { readChatsWithWords } from "@/client/chat/store/chat-storage";
import { leaveChat } from "@/client/chat/stream/leave-chat";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { CanvasChat } from "./canvas-chat";

const CANVAS: Canvas = { id: "memo_1", title: "Launch plan", type: "detailed", canvas_type: "default" };
const MAIN = chat("chat_main", { title: "Dates" });
/**
 * Has no title, so its tab is found as “New chat, private”.
 */
const OTHER = chat("chat_other");
const OLD = chat("chat_old", { archived_at: "2027-01-01T12:00:00Z", is_shared: true });

/**
 * Being a function declaration, it can be called by the constants above, but it reads `CANVAS`,
 * which must stay the first of them. Without a `creator_id` a chat counts as the user's own in
 * `chatRights`.
 */
function chat(id: string, changes: Partial<Chat> = {}): Chat {
  return { id, canvas_id: CANVAS.id, is_shared: false, purpose: "default", mode: "read_write", ...changes };
}

afterEach(() => {
  getDefaultStore().set(canvasStatesAtom, {});
});

/**
 * Takes the chats from the route and the chat in view from the current canvas, so that a change of
 * address reaches the panel as it would on a page.
 */
function Page() {
  const { canvas, chats } = useCanvasRouteChat("/m/$canvasId");
  const { chatId } = useCurrentCanvas();
  return (
    <div style={{ height: 600, width: 500 }}>
      {canvas && (
        <ChatComposerProvider canvasId={canvas.id} chatId={chatId}>
          <CanvasChat canvas={canvas} chats={chats} chatId={chatId} />
        </ChatComposerProvider>
      )}
    </div>
  );
}

/**
 * The first chat is the canvas's default one. `answers` is spread last and so replaces any of the
 * usual answers with the same key.
 */
async function open(chats: readonly Chat[], answers: Record<string, unknown> = {}) {
  const service = fakeService({
    "GET /canvas/memo_1": { data: CANVAS },
    "GET /canvas/memo_1/default_chat": { data: chats[0] ?? null },
    "GET /chats": ({ url }: Request) =>
      Response.json({
        data: url.includes("filter_archived=true") ? [OLD] : chats,
        page_info: { has_next_page: false },
      }),
    ...Object.fromEntries([...chats, OLD].map((record) => [`GET /chats/${record.id}`, { data: record }])),
    ...answers,
  });
  // Comes before the view opens, so the first render already finds the canvas and its first chat
  // in the store.
  seedCanvasState(CANVAS, chats[0]);
  const { address } = await openView(<Outlet />, {
    address: "/m/memo_1?open=x",
    user: ana,
    pages: { "/m/$canvasId": { component: Page, validateSearch: validateCanvasRouteSearch } },
  });
  return { service, address };
}

const tab = (name: string) => page.getByRole("tab", { name });
/**
 * Every tab with a menu has a button of the same name, so this takes the first in the document.
 * For “Chat options” a test must therefore put the chat it means in front.
 */
const choose = async (menu: string, item: string) => {
  await page.getByRole("button", { name: menu }).first().click();
  await page.getByRole("menuitem", { name: item }).click();
};

test("a new shared chat stands first and in view", async () => {
  const { service, address } = await open([MAIN], {
    "POST /chats": { data: chat("chat_new", { is_shared: true }) },
    "GET /chats/chat_new": { data: chat("chat_new", { is_shared: true }) },
  });
  await choose("New chat", "Shared");
  await expect.element(tab("New chat, shared")).toHaveAttribute("aria-selected", "true");
  expect(page.getByRole("tab").elements()[0]).toHaveAccessibleName("New chat, shared");
  // The search parameter that was there before must survive the change of chat.
  expect(address()).toBe("/m/memo_1?open=x&chatId=chat_new");
  await expect.element(page.getByRole("textbox", { name: "Ask Korvel" })).toHaveFocus();
  const post = service.requests.find(({ method, url }) => method === "POST" && url.endsWith("/chats"));
  expect(await post?.json()).toEqual({ canvas_id: "memo_1", mode: "read_write", is_shared: true });
});

test("a new chat's tab comes into view, however far the tabs were scrolled", async () => {
  // With the main chat that makes thirteen tabs, too many for a page 500 pixels wide, so the row
  // has something to scroll.
  const others = Array.from({ length: 12 }, (_, index) => chat(`chat_${index}`, { title: `Week ${index}` }));
  const created = { data: chat("chat_new") };
  await open([MAIN, ...others], { "POST /chats": created, "GET /chats/chat_new": created });
  await expect.element(tab("Week 11, private")).toBeInTheDocument();
  const tabs = page.getByRole("tablist", { name: "Chats" }).element().parentElement as HTMLElement;
  // Listens before the position is set, so the event can't be missed. Waiting for it makes sure
  // that the row had really moved before the new chat is made.
  const scrolled = new Promise((resolve) => tabs.addEventListener("scroll", resolve, { once: true }));
  tabs.scrollLeft = tabs.scrollWidth;
  await scrolled;
  await choose("New chat", "Private");
  await expect.element(tab("New chat, private")).toHaveAttribute("aria-selected", "true");
  // The new tab stands first, so bringing it into view means going all the way back to the start.
  await expect.poll(() => tabs.scrollLeft).toBe(0);
});

test("archiving the chat in view shows the next one; a refusal is told and changes nothing", async () => {
  const { service, address } = await open([MAIN, OTHER], {
    "PATCH /chats/chat_main": () => refuse(409, "Busy"),
  });
  await choose("Chat options", "Archive");
  await expect.element(page.getByText("Busy")).toBeVisible();
  await expect.element(tab("Dates, private")).toHaveAttribute("aria-selected", "true");

  // From here on the service accepts the same request, so the second try shows what a success
  // changes.
  service.answers["PATCH /chats/chat_main"] = { data: { ...MAIN, archived_at: "2027-01-01T12:00:00Z" } };
  await choose("Chat options", "Archive");
  await expect.element(tab("New chat, private")).toHaveAttribute("aria-selected", "true");
  await expect.element(tab("Dates, private")).not.toBeInTheDocument();
  expect(address()).toContain("chatId=chat_other");

  const restored = { data: { ...OLD, archived_at: null } };
  // `open` still answers for this chat as archived, so reading it must give the restored record
  // too, not only the change.
  Object.assign(service.answers, { "PATCH /chats/chat_old": restored, "GET /chats/chat_old": restored });
  await choose("Archived chats", "New chat");
  await expect.element(tab("New chat, shared")).toHaveAttribute("aria-selected", "true");
});

test("whoever only reads the canvas is offered nothing that puts away others' chats", async () => {
  // On Ben's shared chat neither right holds, so its tab has no menu. The other chat names no
  // creator and keeps its own, which gives the one button counted below.
  await open([chat("chat_ben", { title: "Ben's", is_shared: true, creator_id: "user_ben" }), MAIN]);
  await expect.element(tab("Dates, private")).toBeVisible();
  expect(page.getByRole("button", { name: "Chat options" }).elements()).toHaveLength(1);
});

test.each<[string, Partial<Canvas>]>([
  ["Korvel can change this canvas", {}],
  ["Korvel can read this canvas for you, not change it", { source_template_canvas_id: "memo_listing" }],
])("says “%s” where that is so", async (words, changes) => {
  // Both cases have an owner, so the different words come from the listing's id alone.
  const data: Canvas = { ...CANVAS, current_permission_level: "owner", ...changes };
  await open([MAIN], { "GET /canvas/memo_1": { data } });
  await expect.element(page.getByText(words)).toBeVisible();
});

test("deleting the last chat asks first and leaves none in view", async () => {
  const { service, address } = await open([OTHER], { "DELETE /chats/chat_other": { data: null } });
  await choose("Chat options", "Delete");
  await expect.element(page.getByText("Delete chat?")).toBeVisible();
  // Has to change before the deletion is confirmed, or the service would go on naming the deleted
  // chat as the default.
  service.answers["GET /canvas/memo_1/default_chat"] = { data: null };
  await page.getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("Chat deleted")).toBeVisible();
  await expect.element(page.getByText("No chat selected")).toBeVisible();
  // The chat's id has left the address, and the other parameter has stayed.
  expect(address()).toBe("/m/memo_1?open=x");
});

test("archiving the last chat leaves none in view", async () => {
  const archived = { data: { ...MAIN, archived_at: "2027-01-01T12:00:00Z" } };
  await open([MAIN], { "PATCH /chats/chat_main": archived });
  await choose("Chat options", "Archive");
  await expect.element(page.getByText("No chat selected")).toBeVisible();
});

test("a chat that somebody else deletes gives way to the next, where its reader goes on writing", async () => {
  // The send is refused so that the chat holds a failed message besides the text still being
  // written. Both have to move along.
  const { service } = await open([OTHER, MAIN], { "POST /chats/chat_main/messages": () => refuse(500) });
  await tab("Dates, private").click();
  const composer = page.getByRole("textbox", { name: "Ask Korvel" });
  await composer.fill("Unsent");
  await page.getByRole("button", { name: "Send" }).click();
  await expect.element(composer).toHaveFocus();
  await expect.element(page.getByRole("button", { name: "Retry" })).toBeVisible();
  await composer.fill("Half a thought");

  const answer = { data: [OTHER], page_info: { has_next_page: false } };
  // Now the service no longer knows the chat: the list lacks it, and asking for it gives a 404.
  Object.assign(service.answers, { "GET /chats": answer, "GET /chats/chat_main": () => refuse(404) });
  // Stands in for the news that the chat is gone; the reader has clicked nothing.
  leaveChat({ canvasId: CANVAS.id, chatId: MAIN.id });
  await expect.element(tab("New chat, private")).toHaveAttribute("aria-selected", "true");
  await expect.element(composer).toHaveTextContent("Half a thought");
  // Typing must be able to go on without another click into the field.
  await expect.element(composer).toHaveFocus();
  await expect.element(page.getByText("Unsent")).toBeVisible();
});

test("words in a chat that was deleted or closed while their writer was away go on in the chat that is there", async () => {
  // Saves words through `ChatDraft` before any view is open, as if they were left from an earlier
  // visit.
  const write = (chatId: string, text: string) => {
    const draft = new ChatDraft(CANVAS.id, chatId);
    draft.setText(text);
    draft.save();
  };
  // The three cases differ in what the service says below: the first chat is gone, the second is
  // archived and the third is still open.
  write("chat_gone", "Half a thought");
  write("chat_old", "and another");
  write("chat_other", "not this one");
  await open([MAIN, OTHER], {
    "GET /chats/chat_gone": () => refuse(404),
    "GET /chats/chat_old": { data: OLD },
    "GET /chats/chat_other": { data: OTHER },
  });
  const composer = page.getByRole("textbox", { name: "Ask Korvel" });
  // Words from both lost chats are joined with a space in the chat in view, and those of the open
  // chat stay out.
  await expect.element(composer).toHaveTextContent("Half a thought and another");
  // The lost chats no longer hold any words. The main chat does, having taken them over, and the
  // other one has kept its own.
  await expect.poll(() => readChatsWithWords(CANVAS.id)).toEqual(["chat_other", "chat_main"]);
});

test("a chat of an unknown mode costs the tabs, not the messages and the composer", async () => {
  // The cast gets a mode past the type that `modeColor` has no colour for. The chat in view is the
  // first one, whose mode is known.
  await open([MAIN, chat("chat_odd", { mode: "dream" as never })]);
  await expect.element(page.getByText("The chats of this canvas can't be listed")).toBeVisible();
  await expect.element(page.getByRole("textbox")).toBeVisible();
});

test("the answer to an earlier choice of mode doesn't undo a newer one", async () => {
  // Collects the open requests, so that the test decides when each is answered and how.
  const answers: ((response: Response) => void)[] = [];
  const { service } = await open([MAIN], {
    "PATCH /chats/chat_main": () => new Promise<Response>((resolve) => answers.push(resolve)),
  });
  const readOnly = page.getByRole("button", { name: "Read only" });
  await readOnly.click();
  const status = page.getByRole("status").filter({ hasText: "Korvel answers" });
  // Anchored at both ends: nothing but this sentence may be in the live region, or it would be
  // read out with each change.
  await expect.element(status).toHaveTextContent(/^Korvel answers and changes nothing$/);
  expect(status.getByRole("button").elements()).toEqual([]);
  // No answer has been given yet, so the button shows the choice ahead of the service.
  await expect.element(readOnly).toHaveAttribute("aria-pressed", "true");
  await readOnly.click();
  await expect.poll(() => answers.length).toBe(1);
  // Confirms read-only after the user has already gone back to writing. The button has to stay
  // unpressed, as the newer choice counts.
  answers[0]?.(Response.json({ data: { ...MAIN, mode: "read_only" } }));
  await expect.poll(() => answers.length).toBe(2);
  await expect.element(readOnly).toHaveAttribute("aria-pressed", "false");
  // The last PATCH is the one for the second click, and it must carry the newer mode.
  const change = service.requests.findLast(({ method }) => method === "PATCH");
  expect(await change?.json()).toEqual({ mode: "read_write" });
  // Refusing the second change has to lead back to read-only, which the service confirmed last,
  // and not to the mode the chat had at first.
  answers[1]?.(refuse(409, "Busy"));
  // The service still holds the first choice.
  await expect.element(readOnly).toHaveAttribute("aria-pressed", "true");
  // The store must agree with the button.
  expect(getChatState(CANVAS.id, MAIN.id)?.mode).toBe("read_only");
});
