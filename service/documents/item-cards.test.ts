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
  const record = actionItems(service.store).get(ISSUE);
  if (record) actionItems(service.store).put({ ...record, item: { ...record.item, ...changes } });
}

test("a new copy of a change takes its card's place, whether anybody has it open or not", async () => {
  const { socket, openItems } = await connectWindow(service, "user_ben");
  const alone = openItems(BETA_REVIEW, ISSUE);
  const all = openItems(BETA_REVIEW);
  await vi.waitFor(() => expect([alone.synced, all.synced]).toEqual([true, true]));
  const count = itemsIn(all).length;
  expect(itemsIn(alone).map(({ id }) => id)).toEqual([ISSUE]);

  change({ display_header: "Seen by all" });
  for (const window of [alone, all]) {
    const headers = () => itemsIn(window).map(({ display_header }) => display_header);
    await vi.waitFor(() => expect(headers()).toContain("Seen by all"));
  }
  expect(itemsIn(all)).toHaveLength(count);

  alone.destroy();
  // Closed, a document is stored in one piece.
  const isGrown = () => service.store.journals.grown().some((key) => key.endsWith(ISSUE));
  await vi.waitFor(() => expect(isGrown()).toBe(false));
  change({ display_header: "Changed while nobody looked" });
  const again = openItems(BETA_REVIEW, ISSUE);
  await vi.waitFor(() =>
    expect(itemsIn(again).map(({ display_header }) => display_header)).toEqual([
      "Changed while nobody looked",
    ]),
  );
  for (const each of [again, all, socket]) each.destroy();
});
