import { createId } from "@/shared/identifiers";
import { notFound } from "../contract/service-error";
import { pinAnswer, pinnedRecord, pins as pinsIn, pinsOf } from "../records/pins";
import { operations } from "./operations";
import { page } from "./page";

export const pins = operations({
  listPinnedItems: ({ user, query, store, service }) =>
    page(pinsOf(store, user), query, (pin) => pinAnswer(service, user, pin)),

  createPinnedItem({ user, body, store, service }) {
    const { item_type, item_id } = body;
    if (!pinnedRecord(store, body)) throw notFound("Item", "not_found");
    const existing = pinsOf(store, user).find(
      (pin) => pin.item_type === item_type && pin.item_id === item_id,
    );
    const pin = existing ?? pinsIn(store).put({ id: createId("pin"), user_id: user.id, item_type, item_id });
    return { data: pinAnswer(service, user, pin) };
  },

  deletePinnedItem({ user, path, store }) {
    const pin = pinsIn(store).get(path.pinned_item_id);
    if (pin?.user_id !== user.id) throw notFound("Pinned item", "not_found");
    pinsIn(store).remove(pin.id);
    return { data: null };
  },
});
