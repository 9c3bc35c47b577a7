/*
 * Runs `sendFirstMessage` and the composer together against a fake service, once for each outcome
 * of the preflight: somebody lacks access, nobody does, or the request fails. `begin` sends first
 * and opens the view afterwards, so the composer has to pick up what was left in the store. What
 * the tests compare is the posts that went out and what the composer shows.
 */
import { getDefaultStore } from "jotai";
import { StrictMode } from "react";
import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Chat } from "@/api/types";
import { canvasStatesAtom, getChatState, seedCanvasState } from "@/client/chat/store/canvas-states";
import { draftKey, readUnsentMessages } from "@/client/chat/store/chat-storage";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ChatComposer } from "./chat-composer";
import { ChatComposerProvider } from "./chat-composer-provider";
import { sendFirstMessage } from "./first-message";

const CHAT: Chat = { id: "chat_1", canvas_id: "memo_1", is_shared: false };
const PLACE = { canvasId: "memo_1", chatId: "chat_1" };
const POST = "POST /chats/chat_1/messages";
const PREFLIGHT = "POST /chats/chat_1/messages/preflight";
const BEN = { id: "user_ben", full_name: "Ben Okafor" };
const PARTS = [{ type: "text", text: "Look <user:user_ben/Ben%20Okafor>" }] as const;

const input = page.getByRole("textbox", { name: "Ask Korvel" });

// Storage and the default store outlive a test, and all tests use the same chat, so a draft or
// held message would leak into the next one.
afterEach(() => {
  localStorage.clear();
  getDefaultStore().set(canvasStatesAtom, {});
});

async function begin(preflight: unknown) {
  const service = fakeService({ [PREFLIGHT]: preflight, [POST]: {} });
  seedCanvasState({ id: "memo_1" }, CHAT, PARTS);
  await sendFirstMessage(PLACE, PARTS);
  // StrictMode runs effects twice in development, so taking over a held message has to bear a
  // second run.
  await openView(
    <StrictMode>
      <ChatComposerProvider {...PLACE}>
        <ChatComposer />
      </ChatComposerProvider>
    </StrictMode>,
    { user: ana },
  );
  // The preflight's address ends in "/preflight" and so isn't counted as a post.
  const posted = () => service.requests.filter(({ url }) => url.endsWith("/messages"));
  return { posted };
}

test("somebody called in a chat's first message is let in before it goes out", async () => {
  setStorageItem({ key: draftKey("chat_1"), value: "What was typed since" });
  const shown = () => getChatState("memo_1", "chat_1")?.messages.length;
  let shownMeanwhile: number | undefined;
  // The fake service calls this while the preflight is under way, which is the moment to count the
  // messages shown.
  const { posted } = await begin(() => {
    shownMeanwhile = shown();
    return Response.json({ data: { can_share: true, users_without_access: [BEN] } });
  });
  // One message while asking, since it was added optimistically; none afterwards, since it was
  // taken out again and held for the composer.
  expect([shownMeanwhile, shown()]).toEqual([1, 0]);
  await expect.element(page.getByRole("dialog")).toHaveTextContent("Ben Okafor cannot access this Canvas");
  expect(posted()).toEqual([]);

  await page.getByRole("button", { name: "Add as viewer and send" }).click();
  await expect.poll(posted).toHaveLength(1);
  expect(await posted()[0]?.json()).toMatchObject({
    message: { content: PARTS },
    share_mentioned_user_ids: ["user_ben"],
  });
  // Sending the held message must not cost the writer the draft stored before it.
  await expect.poll(() => input.element().textContent).toBe("What was typed since");
});

test("a first message goes out at once when all whom it calls can read it", async () => {
  const { posted } = await begin({ data: { can_share: true, users_without_access: [] } });
  expect(posted()).toHaveLength(1);
  await expect.element(input).toHaveTextContent("");
});

test("a first message waits in the composer when nobody can say whom it reaches", async () => {
  const { posted } = await begin(() => refuse(500));
  await expect.element(input).toHaveTextContent("Look @Ben Okafor");
  expect(posted()).toEqual([]);
  // The record stored before the preflight must be gone once the composer holds the message, or it
  // would exist twice.
  expect(readUnsentMessages("chat_1")).toEqual([]);
});
