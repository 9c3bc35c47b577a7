import type { FeedItem } from "@/api/types";
import type { ServiceContext } from "../context";
import { notFound } from "../contract/service-error";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { type Person, userOf } from "./people";

/** Something that Korvel found for one person, or for a whole space. */
export interface FeedItemRecord extends StoredRecord {
  readonly organization_id: string;
  /** Whom it is for; null where it belongs to a space. */
  readonly user_id: string | null;
  readonly space_key: string | null;
  readonly kind: FeedItem["kind"];
  readonly headline: string;
  readonly body: string;
  readonly emoji: string | null;
  readonly icon: string | null;
  readonly status: FeedItem["status"];
  readonly is_closed: boolean;
  readonly started_by: string | null;
  readonly started_canvas_id: string | null;
  readonly created_at: string;
}

export const feedItems = collection<FeedItemRecord>("feed-items");

const itemsOfPerson = lookup(feedItems, ({ user_id }) => user_id);
const itemsOfSpace = lookup(feedItems, ({ organization_id, space_key }) =>
  space_key ? `${organization_id}/${space_key}` : null,
);

/** What a person's feed shows, or that of a space, the newest first. */
export function feedOf(store: Store, person: Person, spaceKey?: string): FeedItemRecord[] {
  const items = spaceKey
    ? itemsOfSpace(store, `${person.organization_id}/${spaceKey}`)
    : itemsOfPerson(store, person.id);
  return items
    .filter(({ is_closed }) => !is_closed)
    .sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at));
}

/** Refuses what isn't in the person's own feed or in one of their organization's spaces. */
export function feedItemFor(store: Store, person: Person, id: string): FeedItemRecord {
  const item = feedItems(store).get(id);
  const isTheirs = item?.user_id
    ? item.user_id === person.id
    : item?.organization_id === person.organization_id;
  if (!item || !isTheirs) throw notFound("Feed item");
  return item;
}

export function feedItemAnswer(service: ServiceContext, item: FeedItemRecord): FeedItem {
  const { id, kind, headline, body, emoji, icon, status, space_key, started_canvas_id, created_at } = item;
  return {
    id,
    kind,
    headline,
    body,
    emoji,
    icon,
    status,
    space_key,
    started_by_user: userOf(service, item.started_by),
    started_canvas_id,
    created_at,
  };
}

/** The chat about a finding has begun there. */
export function noteStartedIn(store: Store, person: Person, itemId: string, canvasId: string): void {
  const item = feedItemFor(store, person, itemId);
  if (item.started_canvas_id) return;
  feedItems(store).patch(itemId, { started_by: item.started_by ?? person.id, started_canvas_id: canvasId });
}
