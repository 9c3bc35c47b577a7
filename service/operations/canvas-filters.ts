import type { operations } from "@/api/types";
import { canvasesWithWords } from "../documents/canvas-words";
import { fitsRunFilters } from "../records/automation-runs";
import { calendarEvents } from "../records/calendar-events";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { effectiveGrants } from "../records/permission-answers";
import { liveVersion } from "../records/publications";
import { searchWords, wordMatcher } from "../records/search";
import { isInstalledFor } from "../records/skills";
import type { Store } from "../store/store";

export type CanvasListFilters = NonNullable<operations["listCanvases"]["parameters"]["query"]>;

/** Tells whether a canvas is one of those that a list asks for. Whether it may be shown is another question. */
export function canvasFilter(
  store: Store,
  user: Person,
  query: CanvasListFilters,
): (canvas: CanvasRecord) => boolean {
  const words = searchWords(query.query);
  const isTitled = wordMatcher(words);
  const withWords = words.length > 0 ? canvasesWithWords(store, words) : undefined;
  const isCreatedInTime = isWithin(query.created_at_from, query.created_at_to);
  const isMeetingInTime = isWithin(query.meeting_from, query.meeting_to);

  return (canvas) =>
    isAmong(query.canvas_type, canvas.canvas_type) &&
    (!query.folder_id || query.folder_id === "all" || canvas.folder_id === query.folder_id) &&
    (query.installed === undefined || query.installed === isInstalledFor(user, canvas)) &&
    (!query.active_marketplace_listings_only || liveVersion(store, canvas) !== undefined) &&
    (!query.creator_id || canvas.creator_id === query.creator_id) &&
    (query.view !== "created" || canvas.creator_id === user.id) &&
    (query.view !== "involved" || isInvolved(user, canvas)) &&
    isAmong(query.calendar_event_external_id, canvas.calendar_event_id) &&
    (!query.external_origin_type ||
      (canvas.external_origins ?? []).some(({ type }) => query.external_origin_type?.includes(type))) &&
    isCreatedInTime(() => canvas.created_at) &&
    isMeetingInTime(() => meetingTime(store, canvas)) &&
    (!withWords || withWords.has(canvas.id) || isTitled(canvas.title ?? "")) &&
    fitsRunFilters(store, canvas.id, query) &&
    (!query.shared_with || isSharedWith(store, canvas, query.shared_with));
}

/** No list of wanted values wants them all. */
function isAmong<Value>(wanted: readonly Value[] | undefined, value: Value | null | undefined): boolean {
  return !wanted || (value != null && wanted.includes(value));
}

/** Asks for a time only where there is a bound: lists go through thousands of canvases. */
function isWithin(from: string | undefined, to: string | undefined): (time: () => string) => boolean {
  if (!from && !to) return () => true;
  const earliest = from ? Date.parse(from) : Number.NEGATIVE_INFINITY;
  const latest = to ? Date.parse(to) : Number.POSITIVE_INFINITY;
  return (time) => {
    const at = Date.parse(time());
    return earliest <= at && at <= latest;
  };
}

/** Notes may be begun days before their meeting. */
function meetingTime(store: Store, { calendar_event_id, created_at }: CanvasRecord): string {
  const event = calendar_event_id ? calendarEvents(store).get(calendar_event_id) : undefined;
  return event?.start_at ?? created_at;
}

/** Whoever made it or was invited by name takes part. */
function isInvolved(user: Person, { creator_id, grants }: CanvasRecord): boolean {
  return (
    creator_id === user.id ||
    grants.some((grant) => grant.grantee_type === "user" && grant.grantee_user_id === user.id)
  );
}

/** @param audience "organization", "public" and ids of people, of whom one is enough. */
function isSharedWith(store: Store, canvas: CanvasRecord, audience: readonly string[]): boolean {
  return effectiveGrants(store, canvas).some(({ grantee_type, grantee_user_id }) => {
    if (grantee_type !== "user") return isAudience(grantee_type) && audience.includes(grantee_type);
    // Nobody shares a canvas with themselves.
    return grantee_user_id !== canvas.creator_id && audience.includes(grantee_user_id ?? "");
  });
}

function isAudience(granteeType: string): boolean {
  return granteeType === "organization" || granteeType === "public";
}
