/*
 * Four tests that compare the cards in windows' documents with the changes in the service's
 * records, in both directions. One service, started once, answers all of them, so what a test
 * leaves in the records stays for those after it: the second deletes the change that the first one
 * needs. Tests that look at a document opened again first wait until it has been left, because
 * only then is it made ready from the records anew.
 */
import type { HocuspocusProvider } from "@hocuspocus/provider";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { XmlElement } from "yjs";
import type { ActionItem } from "@/api/types";
import { actionItems } from "../records/action-items";
import { BETA_REVIEW } from "../seeds/proposed-changes";
import { startTestService, type TestService } from "../testing";
import { connectWindow } from "./testing";

const ISSUE = "action_item_new_issue";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

function itemsIn({ document }: HocuspocusProvider): ActionItem[] {
  const cards = document.getXmlFragment("default").toArray();
  return cards.flatMap((card) =>
    card instanceof XmlElement ? [card.getAttribute("actionItem") as unknown as ActionItem] : [],
  );
}

function change(changes: Partial<ActionItem>): void {
  // Writes to the records and to no window's document, so whatever a window shows afterwards was
  // carried there by the service.
  const record = actionItems(service.store).get(ISSUE);
  if (record) actionItems(service.store).put({ ...record, item: { ...record.item, ...changes } });
}

/** Then a document that was changed is stored in one piece again. */
async function everybodyHasLeft(itemId: string): Promise<void> {
  // The key of a single card's document ends with the id of its change, while that of all cards
  // ends with "action-items:" and never matches here.
  const isOpen = () => service.store.journals.grown().some((key) => key.endsWith(itemId));
  await vi.waitFor(() => expect(isOpen()).toBe(false));
}

test("a new copy of a change takes its card's place, whether anybody has it open or not", async () => {
  const { socket, openItems } = await connectWindow(service, "user_ben");
  const alone = openItems(BETA_REVIEW, ISSUE);
  const all = openItems(BETA_REVIEW);
  await vi.waitFor(() => expect([alone.synced, all.synced]).toEqual([true, true]));
  // Taken before the change, so that the same count afterwards shows that the card was replaced
  // and no second one added below.
  const count = itemsIn(all).length;
  expect(itemsIn(alone).map(({ id }) => id)).toEqual([ISSUE]);

  change({ display_header: "Seen by all" });
  // These are two documents with a journal each, though both show the same change, so the new copy
  // has to reach both.
  for (const window of [alone, all]) {
    const headers = () => itemsIn(window).map(({ display_header }) => display_header);
    await vi.waitFor(() => expect(headers()).toContain("Seen by all"));
  }
  expect(itemsIn(all)).toHaveLength(count);

  alone.destroy();
  // Were the document still open, the change would reach it as above, and the way a closed one
  // catches up would go untested.
  await everybodyHasLeft(ISSUE);
  change({ display_header: "Changed while nobody looked" });
  const again = openItems(BETA_REVIEW, ISSUE);
  await vi.waitFor(() =>
    expect(itemsIn(again).map(({ display_header }) => display_header)).toEqual([
      "Changed while nobody looked",
    ]),
  );
  for (const each of [again, all, socket]) each.destroy();
});

test("a change is what people make of its card, and goes with it", async () => {
  const { socket, openItems } = await connectWindow(service, "user_ben");
  const ben = openItems(BETA_REVIEW, ISSUE);
  await vi.waitFor(() => expect(ben.synced).toBe(true));
  const cards = ben.document.getXmlFragment("default");
  const stored = () => actionItems(service.store).get(ISSUE)?.item;
  // Nobody decides on a change by writing that it was decided.
  const written = { ...stored(), is_collapsed: true, result: { status: "accepted" } };
  (cards.get(0) as XmlElement<{ actionItem: object }>).setAttribute("actionItem", written);
  await vi.waitFor(() => expect(stored()?.is_collapsed).toBe(true));
  // Both fields were written in one edit. Once the collapsed state has reached the records, a
  // missing result was left out and isn't merely late.
  expect(stored()?.result).toBeUndefined();

  cards.delete(0, 1);
  await vi.waitFor(() => expect(stored()).toBeUndefined());
  for (const each of [ben, socket]) each.destroy();
});

test("a card from before is laid out as cards are today", async () => {
  const { socket, openItems } = await connectWindow(service, "user_ben");
  const textOf = ({ document }: HocuspocusProvider) => document.getXmlFragment("default").toJSON();
  const first = openItems(BETA_REVIEW, "action_item_unknown");
  await vi.waitFor(() => expect(first.synced).toBe(true));
  // The layout before anything is touched is the measure for the one that is mended below.
  const today = textOf(first);
  const card = first.document.getXmlFragment("default").get(0) as XmlElement;
  first.document.transact(() => {
    card.delete(0, card.length);
    card.insert(0, [new XmlElement("zr_card_text")]);
  });
  // Destroyed sooner, the window could take its edit with it, and the second one would find an
  // untouched card.
  await vi.waitFor(() => expect(first.hasUnsyncedChanges).toBe(false));
  first.destroy();
  await everybodyHasLeft("action_item_unknown");
  const second = openItems(BETA_REVIEW, "action_item_unknown");
  await vi.waitFor(() => expect(second.synced).toBe(true));
  expect(textOf(second)).toBe(today);
  for (const each of [second, socket]) each.destroy();
});

test("a window that closes while it decides leaves no card busy", async () => {
  const { socket, openItems } = await connectWindow(service, "user_ben");
  const first = openItems(BETA_REVIEW, "action_item_comment");
  await vi.waitFor(() => expect(first.synced).toBe(true));
  const progressIn = ({ document }: HocuspocusProvider) =>
    (document.getXmlFragment("default").get(0) as XmlElement).getAttribute("loadingText");
  // Stands in for a window in the middle of a decision: nothing in this test would ever take the
  // text away again.
  (first.document.getXmlFragment("default").get(0) as XmlElement).setAttribute("loadingText", "Accepting...");
  await vi.waitFor(() => expect(first.hasUnsyncedChanges).toBe(false));
  first.destroy();
  await everybodyHasLeft("action_item_comment");
  const second = openItems(BETA_REVIEW, "action_item_comment");
  await vi.waitFor(() => expect(second.synced).toBe(true));
  await vi.waitFor(() => expect(progressIn(second)).toBeUndefined());
  for (const each of [second, socket]) each.destroy();
});
