import { expect, test } from "vitest";
import { draftKey } from "@/client/chat/store/chat-storage";
import { ChatDraft } from "./chat-draft";

test.each([
  { here: "Half a sentence", left: "" },
  { here: "Half a sentence, and more", left: "Half a sentence, and more" },
])("what another window has sent doesn't stay to be sent again: $here", ({ here, left }) => {
  const draft = new ChatDraft("memo_1", "chat_1");
  draft.setText(here);
  const oldValue = JSON.stringify("Half a sentence");
  draft.hear(new StorageEvent("storage", { key: draftKey("chat_2"), oldValue }));
  expect(draft.get().text).toBe(here);
  draft.hear(new StorageEvent("storage", { key: draftKey("chat_1"), oldValue }));
  expect(draft.get().text).toBe(left);
});

test("what one window sends at once leaves other words in another, also after a restart", () => {
  const key = draftKey("chat_3");
  const writing = new ChatDraft("memo_1", "chat_3");
  const sending = new ChatDraft("memo_1", "chat_3");
  writing.setText("Half a thought");
  writing.save();
  sending.setText("Yes");
  sending.setText("");
  const oldValue = localStorage.getItem(key);
  sending.save();
  writing.hear(new StorageEvent("storage", { key, oldValue }));
  expect(writing.get().text).toBe("Half a thought");
  writing.save();
  expect(new ChatDraft("memo_1", "chat_3").get().text).toBe("Half a thought");
});
