/*
 * Runs the whole message list in a real browser, because scrolling, places on the screen and roles
 * are what it checks. Each test calls `open`, which seeds a chat in the store and draws the list
 * in a small box, and then mostly alters that chat through `change`, as news from the service
 * would. The viewer is `ana`; `ben` is the other person.
 */
import { getDefaultStore } from "jotai";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ChatContentBlock, User } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { canvasStatesAtom, seedCanvasState, updateChatState } from "@/client/chat/store/canvas-states";
import { type ChatMessage, newMessageId } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ChatMessageList } from "./chat-message-list";

const ben: User = { id: "ben", type: "user", full_name: "Ben Okafor" };
const openFeedbackDialog = vi.fn();

// The chats live in Jotai's default store, outside React, so they would outlast the view of the
// test that made them.
afterEach(() => {
  getDefaultStore().set(canvasStatesAtom, {});
});

const text = (words: string): ChatContentBlock => ({ type: "text", text: words });

/**
 * The minute gives both the id and the time, and may be a fraction: 2.5 makes `m2.5`, written at
 * 12:02:30. `more` is spread last, so it can replace the content as well as add fields.
 */
function said(minute: number, role: ChatMessage["role"], words: string, more = {}): ChatMessage {
  const created_at = new Date(Date.parse("2027-01-01T12:00:00Z") + minute * 60_000).toISOString();
  return { id: `m${minute}`, role, created_at, content: [text(words)], ...more };
}

const change = (changes: Partial<ChatState>) =>
  updateChatState("canvas", "chat", (chat) => ({ ...chat, ...changes }));

/**
 * The chat must be in the store before the view opens, since the list draws nothing for a chat
 * that it can't find. The fixed box of 400 by 400 px is what makes long chats scroll.
 */
async function open(chat: Partial<ChatState>, loadOlder = vi.fn()) {
  seedCanvasState({ id: "canvas" }, { id: "chat", canvas_id: "canvas", is_shared: true });
  // The list takes an `undefined` cursor for a chat that is still loading, so `null` stands for
  // one that is loaded. A test can override it through `chat`.
  change({ historyCursor: null, ...chat });
  await openView(
    <FeedbackDialogContext value={{ openFeedbackDialog, closeFeedbackDialog: () => {} }}>
      <div style={{ display: "flex", height: 400, width: 400 }}>
        <ChatComposerProvider canvasId="canvas" chatId="chat">
          <ChatMessageList
            canvas={{ id: "canvas", type: "detailed" }}
            chatId="chat"
            olderHistory={{ loadOlder, canLoadOlder: false, isLoading: false }}
          />
        </ChatComposerProvider>
      </div>
    </FeedbackDialogContext>,
    { user: ana, features: { chat_message_reactions: true } },
  );
  const list = page.getByRole("region", { name: "Messages" });
  await expect.element(list).toBeVisible();
  return list.element();
}

/**
 * Even minutes are the user's and odd ones the assistant's. Thirty rows overflow the box and
 * exceed the 16 that the list draws first.
 */
const talk = Array.from({ length: 30 }, (_, minute) =>
  said(minute, minute % 2 ? "assistant" : "user", `Message ${minute}`),
);
/**
 * Zero at the very end: a content height of 3000, a box of 400 and a scroll position of 2600 leave
 * 0. Positions can be fractions of a pixel, hence the tolerance of 2 where this is checked.
 */
const distanceToEnd = (list: Element) => list.scrollHeight - list.clientHeight - list.scrollTop;

test("a list stays at its end, unless somebody reads further up; their own message leads back", async () => {
  const list = await open({ messages: talk });
  await expect.poll(() => distanceToEnd(list)).toBeLessThan(2);
  change({ messages: [...talk, said(30, "assistant", "News\n\n".repeat(20))] });
  await expect.element(page.getByText("News").last()).toBeInViewport();

  // Scrolls without animation, so that the position read below is final and not one on the way.
  list.scrollBy({ top: -500, behavior: "instant" });
  const jump = page.getByRole("button", { name: "Jump to latest activity" });
  await expect.element(jump).toBeVisible();
  const top = list.scrollTop;
  const longer = [...talk, said(30, "assistant", "News\n\n".repeat(40))];
  // The last message keeps its id `m30` and only gets longer, so the button must announce text
  // that goes on, not just added messages.
  change({ messages: longer });
  await expect.element(page.getByRole("button", { name: "Jump to new activity" })).toBeVisible();
  expect(list.scrollTop).toBe(top);

  // The list finds a message sent from this window by its local id, so `m31` is replaced with one
  // from `newMessageId`.
  const own = { ...said(31, "user", "And now?"), id: newMessageId() };
  change({ messages: [...longer, own], isLoading: true });
  await expect.element(page.getByText("And now?")).toBeInViewport();
  await expect.element(page.getByText("Thinking")).toBeInViewport();
});

test("what somebody opens at the end of the list stays where they pressed", async () => {
  const steps = Array.from({ length: 20 }, (_, index) => ({
    type: "tool_use" as const,
    id: `call${index}`,
    name: "search",
    input: { tool_caption: `Step ${index}` },
  }));
  // The steps replace the empty text as the message's content, and the list folds all 20 into a
  // single rail.
  const list = await open({ messages: [...talk, { ...said(30, "assistant", ""), content: steps }] });
  const rail = page.getByRole("button", { name: "20 steps" });
  await expect.element(rail).toBeInViewport();
  const place = rail.element().getBoundingClientRect().top;
  await userEvent.click(rail);
  // Waits until the opened steps have added their height below. Had the list followed its end, the
  // button would have moved up by about as much.
  await expect.poll(() => distanceToEnd(list)).toBeGreaterThan(200);
  // With 0 digits the two places may differ by less than half a pixel.
  expect(rail.element().getBoundingClientRect().top).toBeCloseTo(place, 0);
});

test("messages name others, and offer what the viewer may do", async () => {
  await open({
    messages: [
      said(0, "user", "Mine", { user: ana }),
      said(1, "user", "Theirs", { user: ben }),
      said(2, "user", "On behalf", { user: ben, invoked_by_user: ana }),
      said(3, "assistant", "Answer **one**"),
    ],
  });
  // Goes from a message's words up to its whole row, so that names and buttons are looked for in
  // that row alone.
  const row = (words: string) => {
    const found = page.getByText(words).element().closest(".message-row");
    return page.elementLocator(found as HTMLElement);
  };
  // The last row gets its actions last, and is found by its text, to which they add.
  await expect.element(page.getByRole("button", { name: "Bad response" })).toBeInTheDocument();
  // The patterns are anchored at the start, so the name has to come before the message's words.
  await expect.element(row("Theirs")).toHaveTextContent(/^BBen Okafor/);
  await expect.element(row("On behalf")).toHaveTextContent(/^Ran as Ben Okafor/);
  await expect.element(row("Mine").getByRole("button", { name: "Edit message" })).toBeInTheDocument();
  // `query` looks once and doesn't wait, which is enough because the actions of another row have
  // already been awaited.
  expect(row("Theirs").getByRole("button", { name: "Edit message" }).query()).toBeNull();

  await userEvent.click(row("Answer").getByRole("button", { name: "Bad response" }));
  expect(openFeedbackDialog).toHaveBeenCalledWith(
    expect.objectContaining({ additionalDebugData: "Assistant message ID: m3" }),
  );
  // While the assistant works, the button stays in its row but can't be used.
  change({ isLoading: true });
  await expect.element(row("Mine").getByRole("button", { name: "Edit message" })).toBeDisabled();
});

test("a message links to where it came from, unless the address could run something", async () => {
  await open({
    messages: [
      said(0, "user", "From a tool", { external_ref: { url: "https://tool.example/1" } }),
      said(1, "user", "From elsewhere", { external_ref: { url: "javascript:alert(1)" } }),
    ],
  });
  // Both origins carry the same name and differ in role: a web address becomes a link, the other
  // one a mere image. A locator that matches two elements fails, so the check also shows that just
  // one of them is a link.
  const origin = { name: "View original message" };
  await expect.element(page.getByRole("link", origin)).toHaveAttribute("href", "https://tool.example/1");
  await expect.element(page.getByRole("img", origin)).toBeInTheDocument();
});

test("an unsent message stands where it was written, never between a question and its answer", async () => {
  // Only the minute matters for the place. At 2.5 the message falls between the question `m2` and
  // its answer `m3`, and must move behind the answer.
  const unsent = (minute: number) => ({
    message: said(minute, "user", `Unsent ${minute}`),
    options: {},
    wasPersisted: false,
  });
  const list = await open({ messages: talk.slice(0, 6), unsentMessages: [unsent(2.5), unsent(9)] });
  await expect.element(page.getByRole("button", { name: "Retry" }).last()).toBeVisible();
  const order = ["Message 2", "Message 3", "Unsent 2.5", "Message 4", "Message 5", "Unsent 9"];
  // `[^]*` matches anything, line breaks included, so the expression demands just the order of the
  // texts.
  expect(list.textContent).toMatch(new RegExp(order.join("[^]*")));

  await page.getByRole("button", { name: "Discard message" }).last().click();
  // Without `exact` the name would also match the "Discard message" buttons.
  await page.getByRole("button", { name: "Discard", exact: true }).click();
  await expect.element(page.getByText("Unsent 9")).not.toBeInTheDocument();
  expect(list.textContent).toContain("Unsent 2.5");
});

test("a reaction shows when the service has it, and an older event doesn't undo it", async () => {
  const answer = (reactions: object, reactions_version: number) =>
    said(1, "assistant", "Done", { can_react: true, reactions, reactions_version });
  // The reply carries version 3, between those of the events below: 2 is older and must change
  // nothing, 4 is newer and must win.
  const service = fakeService({
    "PUT /chats/chat/messages/m1/reactions": {
      data: { message_id: "m1", reactions: { "🎉": ["ben", "ana"] }, reactions_version: 3 },
    },
    "POST /users/by_ids": { data: [ben] },
  });
  await open({ messages: [answer({ "🎉": ["ben"] }, 1)] });
  await userEvent.click(page.getByRole("button", { name: "🎉 (1)" }));
  const pill = page.getByRole("button", { name: "🎉 (2)" });
  await expect.element(pill).toHaveAttribute("aria-pressed", "true");
  const request = service.requests.find(({ method }) => method === "PUT");
  expect(await request?.json()).toEqual({ emoji: "🎉", active: true });

  change({ messages: [answer({ "🎉": ["ben"], "👀": ["ben"] }, 2)] });
  await expect.element(pill).toBeVisible();
  // The newer event drops the viewer's reaction, and the working assistant blocks further ones:
  // the pill stays readable but disabled, and the button for adding one goes away.
  change({ messages: [answer({ "👀": ["ben"] }, 4)], isLoading: true });
  await expect.element(page.getByRole("button", { name: "👀 (1)" })).toHaveAttribute("aria-disabled", "true");
  expect(page.getByRole("button", { name: "Add reaction" }).query()).toBeNull();
});
