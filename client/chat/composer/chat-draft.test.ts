/*
 * Checks how two drafts of the same chat, standing for two windows, share browser storage. A draft
 * that sends its content first writes down exactly what was sent and then removes it, so the
 * storage event of the removal carries that as oldValue. The other draft hears the event and drops
 * only what matches. The later tests save and then build a new ChatDraft, which reads storage as
 * after a restart.
 */
import { expect, test } from "vitest";
import type { FileRecord } from "@/api/types";
import { draftAdditionsKey, draftKey } from "@/client/chat/store/chat-storage";
import { attachmentKey } from "@/client/core/chat/composer-attachment";
import { ChatDraft } from "./chat-draft";
import type { SkillAction } from "./field/composer-action";

test.each([
  { here: "Half a sentence", left: "" },
  { here: "Half a sentence, and more", left: "Half a sentence, and more" },
])("what another window has sent doesn't stay to be sent again: $here", ({ here, left }) => {
  // No newValue is given to the events below, so it is null, which hear takes as a removal. The
  // key of chat_2 is ignored. For chat_1 the stored "Half a sentence" must equal the whole text:
  // the longer sentence starts with it and still stays.
  const draft = new ChatDraft("memo_1", "chat_1");
  draft.setText(here);
  const oldValue = JSON.stringify("Half a sentence");
  draft.hear(new StorageEvent("storage", { key: draftKey("chat_2"), oldValue }));
  expect(draft.get().text).toBe(here);
  draft.hear(new StorageEvent("storage", { key: draftKey("chat_1"), oldValue }));
  expect(draft.get().text).toBe(left);
});

test.each([
  ["at once", "", "Yes"],
  ["of the words that both had", "Half a thought", "Half a thought"],
])("what one window sends %s leaves other words in another, also after a restart", async (_, both, sent) => {
  // In the second case the sending draft already holds "Half a thought", so the first setText
  // changes nothing. Clearing it still writes these words over the longer saved text before the
  // removal, so oldValue names what was sent.
  const key = draftKey("chat_3");
  localStorage.setItem(key, JSON.stringify(both));
  const writing = new ChatDraft("memo_1", "chat_3");
  const sending = new ChatDraft("memo_1", "chat_3");
  // Browsers tell other documents only of what is stored.
  const frame = document.body.appendChild(document.createElement("iframe"));
  let hasHeard = false;
  frame.contentWindow?.addEventListener("storage", (event) => {
    writing.hear(event);
    // Set after hear has run, so the poll below ends only once the draft has dealt with the
    // removal. Saves come through here as well, but with a newValue.
    hasHeard ||= event.newValue === null;
  });

  writing.setText("Half a thought, and the rest");
  writing.save();
  sending.setText(sent);
  sending.setText("");
  sending.save();
  await expect.poll(() => hasHeard).toBe(true);
  expect(writing.get().text).toBe("Half a thought, and the rest");
  // The removal also took this draft's saved words, and hearing it only queued them to be written
  // again. Saving flushes that queue instead of waiting for the delay.
  writing.save();
  expect(new ChatDraft("memo_1", "chat_3").get().text).toBe("Half a thought, and the rest");
  frame.remove();
});

test("files and skills that one window sends leave another one, but for what was added there", async () => {
  const skill = (canvasId: string): SkillAction => ({
    ...{ type: "skill", canvasId, name: canvasId, description: "", submitOnSelect: false },
  });
  const file = (id: string) => ({ type: "file" as const, fileId: id, file: { id } as FileRecord });
  const key = draftAdditionsKey("chat_4");
  const both = { selectedActions: [skill("memo_short")], attachments: [file("file_plan")] };
  localStorage.setItem(key, JSON.stringify(both));
  // Both drafts must be built before anything changes: each remembers the additions it found, and
  // the sending one writes these back just before it removes them. Otherwise oldValue would also
  // list memo_late and file_late.
  const sending = new ChatDraft("memo_1", "chat_4");
  const writing = new ChatDraft("memo_1", "chat_4");
  const namesIn = (draft: ChatDraft) => [
    ...draft.get().selectedActions.map(({ canvasId }) => canvasId),
    ...draft.attachments.get().map(attachmentKey),
  ];
  const frame = document.body.appendChild(document.createElement("iframe"));
  frame.contentWindow?.addEventListener("storage", writing.hear);

  writing.attachments.set((current) => [...current, file("file_late")]);
  writing.update({ selectedActions: [skill("memo_short"), skill("memo_late")] });
  writing.save();
  sending.clearSent({ text: "", attachments: sending.attachments.get(), edited: null });
  expect(namesIn(sending)).toEqual([]);
  await expect.poll(() => namesIn(writing)).toEqual(["memo_late", "file_late"]);
  writing.save();
  expect(namesIn(new ChatDraft("memo_1", "chat_4"))).toEqual(["memo_late", "file_late"]);
  frame.remove();
});
