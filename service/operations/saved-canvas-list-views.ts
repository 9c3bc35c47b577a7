/*
 * Keeps a person's named filters for canvas lists and lets them be listed, created, changed and
 * deleted. Reading, changing and deleting a single view go through ownView, which makes another
 * person's view look like a missing one. Names and queries are cleaned by the same two functions
 * on creating and on changing. Where a view and its pins change together, this happens in one
 * transaction.
 */
import type { CanvasListQuery } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { notFound, ServiceError } from "../contract/service-error";
import type { Person } from "../records/people";
import { pick } from "../records/pick";
import { pinItem, pins } from "../records/pins";
import {
  type SavedCanvasListViewRecord,
  savedCanvasListViewAnswer,
  savedCanvasListViewsOf,
  savedCanvasListViews as viewsIn,
} from "../records/saved-canvas-list-views";
import type { Store } from "../store/store";
import { operations } from "./operations";

/** Lists name them all. */
const MOST_VIEWS = 500;

export const savedCanvasListViews = operations({
  listSavedCanvasListViews({ user, query, store }) {
    // A missing or blank search becomes an empty text, which every name includes, so all views
    // stay.
    const text = query.query?.trim().toLowerCase() ?? "";
    const found = savedCanvasListViewsOf(store, user).filter(({ name }) => name.toLowerCase().includes(text));
    // Without a size all found views are answered. A negative one counts as 0, because slice(0,
    // -1) would give all but the last.
    const size = query.size === undefined ? found.length : Math.max(query.size, 0);
    return { data: found.slice(0, size).map(savedCanvasListViewAnswer) };
  },

  createSavedCanvasListView({ user, body, store }) {
    // With 499 views one more can be added; with 500 the request is refused before anything is
    // written.
    if (savedCanvasListViewsOf(store, user).length >= MOST_VIEWS) {
      throw new ServiceError(409, `You can't have more than ${MOST_VIEWS} views. Delete one first.`);
    }
    // View and pin belong to one transaction, and the pin needs the id of the view just put. A
    // blank name throws while the record is still being built, before put is called.
    const view = store.transaction(() => {
      const added = viewsIn(store).put({
        id: createId("view"),
        user_id: user.id,
        name: checkedName(body.name),
        query: knownFields(body.query),
      });
      if (body.pin_to_sidebar)
        pinItem(store, user, { item_type: "saved_canvas_list_view", item_id: added.id });
      return added;
    });
    return { data: savedCanvasListViewAnswer(view) };
  },

  getSavedCanvasListView: ({ user, path, store }) => ({
    data: savedCanvasListViewAnswer(ownView(store, user, path.saved_canvas_list_view_id)),
  }),

  updateSavedCanvasListView({ user, path, body, store }) {
    const view = ownView(store, user, path.saved_canvas_list_view_id);
    // Fields that weren't sent keep their values. An empty name isn't undefined, so it is checked
    // and refused. A query replaces the old one as a whole and isn't merged with it.
    const changed = viewsIn(store).put({
      ...view,
      ...(body.name !== undefined && { name: checkedName(body.name) }),
      ...(body.query && { query: knownFields(body.query) }),
    });
    return { data: savedCanvasListViewAnswer(changed) };
  },

  deleteSavedCanvasListView({ user, path, store }) {
    const view = ownView(store, user, path.saved_canvas_list_view_id);
    store.transaction(() => {
      // Pins refer to the view by item_id, so they are removed along with it and none is left
      // pointing at nothing.
      for (const pin of pins(store).list()) if (pin.item_id === view.id) pins(store).remove(pin.id);
      viewsIn(store).remove(view.id);
    });
    return { data: null };
  },
});

/** Others' views don't exist for anybody else. */
function ownView(store: Store, user: Person, id: string): SavedCanvasListViewRecord {
  // For an unknown id the owner is undefined, which equals no user's id, so both cases end in the
  // same error.
  const view = viewsIn(store).get(id);
  if (view?.user_id !== user.id) throw notFound("View", "not_found");
  return view;
}

function checkedName(name: string): string {
  const trimmed = name.trim();
  if (!trimmed) throw new ServiceError(422, "A view needs a name");
  return trimmed;
}

/**
 * A new filter has to be named here as well if views are to keep it.
 */
function knownFields(query: CanvasListQuery): CanvasListQuery {
  return pick(
    query,
    "query",
    "sort_by",
    "sort_direction",
    "created_at_from",
    "created_at_to",
    "folder_id",
    "shared_with",
    "creator_id",
    "external_origin_type",
    "canvas_type",
  );
}
