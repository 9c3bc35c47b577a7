/*
 * Keeps what the sample services hold in the store. `sampleServices` gives only the first
 * contents: `findItems` copies them at the first search for a key and marks that key as filled,
 * and from then on the stored items alone count. Changing and removing go by id, but only within
 * the service whose key is given.
 */
import { createId } from "@/shared/identifiers";
import { plainText } from "../records/search";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** Something that a sample service holds: an issue, a page, a box on a shelf. */
interface SampleItem extends StoredRecord {
  /**
   * The key under which the service stands in `sampleServices`; `itemsOf` finds the items by it.
   */
  readonly service: string;
  readonly title: string;
  readonly state: string;
}

/** A sample service: what it holds, and what lies in it at first. */
export interface SampleService {
  /**
   * Both words become part of tool names, such as `linear_create_issue` and `linear_read_issues`,
   * so they should stay single plain words.
   */
  readonly one: string;
  readonly many: string;
  readonly items: readonly (readonly [title: string, state: string])[];
}

export const sampleServices: Readonly<Record<string, SampleService>> = {
  linear: {
    one: "issue",
    many: "issues",
    items: [
      ["The export forgets the last row", "In progress"],
      ["Search finds nothing after a rename", "Todo"],
      ["Dark theme: the calendar is too bright", "Done"],
    ],
  },
  notion: {
    one: "page",
    many: "pages",
    items: [
      ["Handbook: travelling for work", "Published"],
      ["Interview notes, December", "Draft"],
    ],
  },
  sentry: {
    one: "error",
    many: "errors",
    items: [
      ["TypeError in the upload queue, 214 times today", "Unresolved"],
      ["Time-out of the mail server", "Resolved"],
    ],
  },
  jira: { one: "issue", many: "issues", items: [["Invoices show the old address", "To do"]] },
  confluence: { one: "page", many: "pages", items: [["How we release", "Published"]] },
  asana: { one: "task", many: "tasks", items: [["Book the room for the off-site", "Open"]] },
  intercom: {
    one: "conversation",
    many: "conversations",
    items: [["Where is my delivery? (Halden Freight)", "Waiting"]],
  },
  vercel: { one: "deployment", many: "deployments", items: [["northwind-site, main, 3 minutes", "Ready"]] },
  cloudflare: { one: "worker", many: "workers", items: [["edge-redirects", "Active"]] },
  supabase: { one: "table", many: "tables", items: [["customers, 12 columns", "Active"]] },
  warehouse: {
    one: "box",
    many: "boxes",
    items: [
      ["240 desk lamps, shelf B4", "In stock"],
      ["12 standing desks, shelf D1", "Reserved for Halden Freight"],
      ["0 office chairs, shelf D2", "Ordered, comes on Thursday"],
    ],
  },
  support: {
    one: "message",
    many: "messages",
    items: [
      ["Kim Berger: our last invoice is wrong", "Unanswered"],
      ["Lea Moreau: can we add a second warehouse?", "Answered"],
    ],
  },
};

const items = collection<SampleItem>("sample-items");
/**
 * Remembers which services got their first contents, with the key as id. Counting the items would
 * not do: once somebody had deleted the last one, the samples would come back.
 */
const filled = collection<StoredRecord>("sample-services");
const itemsOf = lookup(items, ({ service }) => service);

/**
 * Searches titles only, not states. Both sides go through `plainText`, so they are compared in the
 * same form.
 */
export function findItems(store: Store, key: string, text = ""): readonly SampleItem[] {
  if (!filled(store).get(key)) {
    // Items and mark belong in one transaction. If the filling broke off between them, the next
    // search would add the samples a second time.
    store.transaction(() => {
      for (const [title, state] of sampleServices[key]?.items ?? []) addItem(store, key, title, state);
      filled(store).put({ id: key });
    });
  }
  return itemsOf(store, key).filter(({ title }) => plainText(title).includes(plainText(text)));
}

/**
 * Does not look at the mark: an item added before the first search stays, and the samples join it
 * later.
 */
export function addItem(store: Store, key: string, title: string, state = "New"): SampleItem {
  return items(store).put({ id: createId(key), service: key, title, state });
}

export function changeItem(
  store: Store,
  key: string,
  id: string,
  changes: Partial<Pick<SampleItem, "title" | "state">>,
): SampleItem | undefined {
  // The item must belong to the service that asks. An id from another service gives undefined just
  // as an unknown one does, so the caller cannot tell the two apart.
  return items(store).get(id)?.service === key ? items(store).patch(id, changes) : undefined;
}

export function removeItem(store: Store, key: string, id: string): boolean {
  // An unknown id ends here as well, since undefined never equals a key.
  if (items(store).get(id)?.service !== key) return false;
  items(store).remove(id);
  return true;
}
