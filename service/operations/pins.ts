/*
 * Lists, makes and removes a person's own pins. Making one first looks up the record it points to
 * and answers 404 if there is none.
 */
import { notFound } from "../contract/service-error";
import { pinAnswer, pinItem, pinnedRecord, pins as pinsIn, pinsOf } from "../records/pins";
import { operations } from "./operations";
import { page } from "./page";

export const pins = operations({
  listPinnedItems: ({ user, query, store, service }) =>
    page(pinsOf(store, user), query, (pin) => pinAnswer(service, user, pin)),

  createPinnedItem({ user, body, store, service }) {
    if (!pinnedRecord(store, user, body)) throw notFound("Item", "not_found");
    const pin = pinItem(store, user, body);
    return { data: pinAnswer(service, user, pin) };
  },

  deletePinnedItem({ user, path, store }) {
    const pin = pinsIn(store).get(path.pinned_item_id);
    // A pin that doesn't exist has no user_id, so it fails the same comparison as somebody else's,
    // and both get the same 404.
    if (pin?.user_id !== user.id) throw notFound("Pinned item", "not_found");
    pinsIn(store).remove(pin.id);
    return { data: null };
  },
});
