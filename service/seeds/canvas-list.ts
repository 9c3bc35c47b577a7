/*
 * Sows canvases that differ in origin, type, folder and date, one more that belongs to another
 * organization, and saved views that narrow the list by such traits. `seedCanvasList` sows each
 * canvas first and then patches in what the common seed doesn't take. The calendar event, the
 * canvases, Ana's visit and her views all go into one transaction.
 */
import type { CanvasListQuery, ExternalOrigin } from "@/api/types";
import type { ServiceContext } from "../context";
import { calendarEvents } from "../records/calendar-events";
import { recordCanvasView } from "../records/canvas-views";
import { type CanvasRecord, canvases } from "../records/canvases";
import { savedCanvasListViews } from "../records/saved-canvas-list-views";
import { type CanvasSeed, canvasId, EVERYONE, sowCanvas } from "./canvas-seed";
import { HALDEN } from "./halden";
import { NORTHWIND } from "./northwind";

/**
 * Exported so that other modules can refer to these canvases without repeating the handles.
 */
export const FROM_SLACK = canvasId("fromslack");
export const FROM_LINEAR = canvasId("fromlinear");
export const DELIVERY_TIMES = canvasId("deliverytimes");

/**
 * Adds what `sowCanvas` isn't given and a patch writes afterwards. `created_at` is required here,
 * because the list can be narrowed by it.
 */
interface ListedSeed extends CanvasSeed, Pick<CanvasRecord, "created_at"> {
  readonly icon?: string;
  /**
   * Id of a calendar event, stored as `calendar_event_id`. It has to match the one put in
   * `seedCanvasList`.
   */
  readonly event?: string;
  /**
   * A single origin, although the record keeps a list of them.
   */
  readonly origin?: ExternalOrigin;
}

const CANVASES: ListedSeed[] = [
  {
    id: FROM_SLACK,
    title: "Why exports time out on Mondays",
    creator_id: "user_ben",
    grants: [EVERYONE],
    created_at: "2026-11-16T08:20:00.000Z",
    updated_at: "2026-11-17T13:45:00.000Z",
    origin: { type: "slack_conversation", origin_label: "#support", origin_url: null },
    content: "Every team's weekly export starts at eight. Spread them over the hour.\n",
  },
  {
    id: FROM_LINEAR,
    title: "Empty lines get lost in old files",
    creator_id: "user_jonas",
    folder: "folder_product",
    created_at: "2026-11-20T10:00:00.000Z",
    updated_at: "2026-11-24T15:10:00.000Z",
    origin: { type: "linear_issue_comment", origin_label: "IMP-218", origin_url: null },
    content: "The old format ends a paragraph with one empty line, the new one with none.\n",
  },
  {
    id: canvasId("kickoffhalden"),
    title: "Kick-off with Halden Freight",
    type: "meeting",
    creator_id: "user_leila",
    folder: "folder_interviews",
    icon: "🚚",
    event: "event_halden_kickoff",
    created_at: "2026-11-25T13:00:00.000Z",
    updated_at: "2026-11-25T14:05:00.000Z",
    content: "- Forty dispatchers, three offices\n- They write everything down twice today\n",
  },
  {
    id: canvasId("novembersynthesis"),
    title: "What November's interviews say",
    type: "synthesis",
    creator_id: "user_leila",
    folder: "folder_interviews",
    created_at: "2026-11-30T16:00:00.000Z",
    updated_at: "2026-11-30T16:30:00.000Z",
    content: "Three of four teams look for a decision, not for the meeting in which it was made.\n",
  },
];

/** Of another organisation, which shares it with anybody who has the link. Ana has opened it. */
const SHARED_BY_LINK: CanvasSeed = {
  id: DELIVERY_TIMES,
  title: "Delivery times for partners",
  creator_id: "user_halden_2",
  grants: [{ grantee_type: "public", permission_level: "viewer", source: "direct" }],
  updated_at: "2026-11-12T09:00:00.000Z",
  content: "Two days within the country, four to the islands.\n",
};

/**
 * Pairs of a name and the query behind it. Each uses other fields: "Customer interviews" asks for
 * the folder that two of the canvases above lie in, and "Meetings by name" for the type of the
 * Halden kick-off, with an order of its own. The position gives the view its id.
 */
const VIEWS: [string, CanvasListQuery][] = [
  ["Recent notes", { canvas_type: ["default", "meeting"], created_at_from: "2026-10-01T00:00:00.000Z" }],
  ["Customer interviews", { folder_id: "folder_interviews" }],
  ["Shared outside", { shared_with: ["public"] }],
  ["Meetings by name", { canvas_type: ["meeting"], sort_by: "title", sort_direction: "asc" }],
];

/** What the list of canvases can be narrowed to: places that canvases come from, kinds, dates; and Ana's views of it. */
export function seedCanvasList({ store }: ServiceContext): void {
  store.transaction(() => {
    // The kick-off canvas points to this event by id. Its dates fit: the canvas is created when
    // the meeting starts, at 13:00, and last updated at 14:05, five minutes after the end.
    calendarEvents(store).put({
      id: "event_halden_kickoff",
      organization_id: NORTHWIND,
      user_id: "user_leila",
      title: "Kick-off: Halden Freight",
      provider: "outlook",
      start_at: "2026-11-25T13:00:00.000Z",
      end_at: "2026-11-25T14:00:00.000Z",
      guests: [],
    });
    // Takes out the fields that are patched in below, so that `sowCanvas` gets a plain canvas
    // seed.
    for (const { icon, event, origin, created_at, ...canvas } of CANVASES) {
      sowCanvas(store, canvas);
      // Has to come after `sowCanvas`, as it changes the record made there. A missing icon or
      // event is written as null, while a missing origin leaves `external_origins` out of the
      // patch altogether, since spreading undefined adds nothing.
      canvases(store).patch(canvas.id, {
        created_at,
        icon: icon ?? null,
        calendar_event_id: event ?? null,
        ...(origin && { external_origins: [origin] }),
      });
    }
    // Passes its organization along, unlike the calls above.
    sowCanvas(store, SHARED_BY_LINK, HALDEN);
    // Comes after the canvas is sown, and is dated one day after its last change, so Ana has seen
    // it as it stands.
    recordCanvasView(store, "user_ana", DELIVERY_TIMES, "2026-11-13T09:00:00.000Z");
    for (const [index, [name, query]] of VIEWS.entries()) {
      // Ids count from 1: "Recent notes" becomes `view_ana_1`. Moving a view within `VIEWS`
      // changes its id.
      savedCanvasListViews(store).put({ id: `view_ana_${index + 1}`, user_id: "user_ana", name, query });
    }
  });
}
