/*
 * Lists, makes, reads, changes, shares and deletes canvases. A handler for one canvas gets it
 * through a check of the level it needs; only the request for access goes without, as it comes
 * from people who lack the right. Handlers check first and write afterwards, so a refusal leaves
 * the store as it was. After a change of fields or grants the answer is built from a fresh read of
 * the record, because the change may have cost the user their own access.
 */
import type { Canvas, PermissionGrant } from "@/api/types";
import type { ServiceContext } from "../context";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { unpublish } from "../marketplace/unpublish";
import { tellAccessRequest, tellNewAccess } from "../records/access-notices";
import { addCanvas } from "../records/add-canvas";
import { runStats } from "../records/automation-runs";
import { automationOf, automations } from "../records/automations";
import { type CalendarEventRecord, guestsOf } from "../records/calendar-events";
import { canvasAnswer, listedCanvasAnswer } from "../records/canvas-answers";
import { canvasAttachmentAnswers } from "../records/canvas-attachments";
import { canvasViewsOf, recordCanvasView } from "../records/canvas-views";
import {
  type CanvasRecord,
  canvases as canvasesIn,
  canvasesOfEvent,
  MAX_TITLE_LENGTH,
} from "../records/canvases";
import { chatAnswer } from "../records/chats";
import { fitsCodingFilters, pullRequestProgress } from "../records/coding-runs";
import { creatorGrant, type Grant } from "../records/grants";
import { type Person, people } from "../records/people";
import { pick } from "../records/pick";
import { installersOf, installsOf, listingOf } from "../records/publications";
import { removeCanvas } from "../records/remove-canvas";
import { calendarEventFor } from "../rights/calendar-events";
import { canvasFor, folderFor, moveInto } from "../rights/canvases-and-folders";
import { defaultChat } from "../rights/chats";
import { ownFileFor } from "../rights/files";
import { canOpen, isListing, isMember } from "../rights/levels";
import { checkHasOwner, withSentGrants } from "../rights/sent-grants";
import type { Store } from "../store/store";
import { canvasFilter } from "./canvas-filters";
import { canvasOrder } from "./canvas-order";
import { operations } from "./operations";
import { page } from "./page";
import { recordInvitations } from "./record-invitations";

export const canvases = operations({
  listCanvases({ user, query, store, service }) {
    const opened = canvasViewsOf(store, user);
    // Narrows the list for one view only. The opened canvases themselves are needed in every view,
    // since isListed asks for them.
    const views = query.view === "recently_viewed" ? opened : undefined;
    const fits = canvasFilter(store, user, query);
    // Cards of meetings ask for theirs twice a second.
    const ofEvents = query.calendar_event_external_id?.flatMap((id) => canvasesOfEvent(store, id));
    // The first source that is given wins: named ids, then canvases of events, then those viewed,
    // then all. An empty list counts as given, so an event without canvases finds nothing instead
    // of everything.
    const found = recordsOf(store, query.canvas_ids ?? ofEvents?.map(({ id }) => id) ?? views?.keys())
      .filter(
        (canvas) =>
          (!views || views.has(canvas.id)) &&
          fits(canvas) &&
          fitsCodingFilters(service, canvas.id, query) &&
          isListed(store, user, canvas, opened),
      )
      .sort(
        canvasOrder(query, views, {
          pullRequestProgress: ({ id }) => pullRequestProgress(service, id),
          // A canvas that carries its own installed_by is counted by that list, even an empty one;
          // otherwise the installs are looked up in the store.
          installCount: ({ id, installed_by }) => installed_by?.length ?? installsOf(store, id).length,
        }),
      );
    const hasRunStats = query.fields?.includes("agent_run_stats");
    const hasAttachments = query.fields?.includes("attachments");
    // Statistics and attachments are added only when asked for, and only for members. A false
    // condition spreads to no fields, so somebody who merely opened the canvas by its link gets
    // the plain list entry.
    return page(found, query, (canvas) => ({
      ...listedCanvasAnswer(service, user, canvas),
      ...(hasRunStats && isMember(store, user, canvas) && runStats(store, canvas.id)),
      ...(hasAttachments &&
        isMember(store, user, canvas) && { attachments: canvasAttachmentAnswers(service, canvas.id) }),
    }));
  },

  createCanvas({ user, body, store, service }) {
    if (body.folder_id) folderFor(store, user, body.folder_id, "editor");
    // Throws if the person already has notes of this event, before anything is written.
    const event = body.calendar_event_id ? eventToNote(store, user, body.calendar_event_id) : undefined;
    const guests = event && body.shared_with_calendar_guests ? guestGrants(store, user, event) : [];
    // The canvas and its invitations are stored in one transaction, so neither stays without the
    // other. A title that was sent wins, even an empty one; an event's title is cut to
    // MAX_TITLE_LENGTH, and without either the title is null.
    const canvas = store.transaction(() => {
      const added = addCanvas(
        service,
        user,
        {
          canvas_type: event ? "meeting" : (body.canvas_type ?? "default"),
          title: body.title ?? event?.title?.slice(0, MAX_TITLE_LENGTH) ?? null,
          calendar_event_id: event?.id ?? null,
          folder_id: body.folder_id ?? null,
          space_key: body.space_key ?? null,
          grants: withSentGrants(
            service,
            user,
            [creatorGrant(user.id)],
            [...guests, ...(body.permissions ?? [])],
          ),
        },
        {
          mode: body.default_chat_mode ?? "read_write",
          model: body.default_chat_model ?? null,
          // Of a canvas made for a talk, that talk is what others are let into.
          is_shared: body.canvas_type === "chat" && Boolean(body.permissions?.length),
        },
      );
      recordInvitations(service, user, added);
      return added;
    });
    return { data: canvasAnswer(service, user, canvas) };
  },

  async getCanvas({ session, user, path, query, store, service }) {
    // Awaited before the canvas is looked up, so that the rights check and the answer go by the
    // record as it is after the wait.
    await service.prepareReading(path.canvas_id);
    // Without a session nobody is signed in, and rights and answer are then worked out for an
    // undefined visitor.
    const visitor = session ? user : undefined;
    const canvas = canvasFor(store, visitor, path.canvas_id, "viewer");
    // With what somebody is writing there at this moment.
    const answer = canvasAnswer(service, visitor, service.readCanvas(canvas.id) ?? canvas);
    // Only an explicit false leaves the text out; a missing parameter keeps it.
    if (query.with_text !== false) return { data: answer };
    const { content: _, effective_content: __, ...withoutText } = answer;
    return { data: withoutText };
  },

  async updateCanvas({ user, path, body, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    // The default stands in for undefined only. A null that was sent stays null and counts as a
    // move if the canvas lies in a folder.
    const { folder_id = canvas.folder_id } = body;
    // Naming the folder the canvas is already in is no move and asks for no right there. What
    // moveInto returns is spread after folder_id in the patch, so its fields win.
    const move = folder_id === canvas.folder_id ? {} : moveInto(store, user, canvas, folder_id);
    if (body.icon_file_id) ownFileFor(store, user, body.icon_file_id);
    const automation = automationOf(store, canvas.id);
    // Its runs are called like it, which the assistant reads.
    if (automation && body.title !== undefined && body.title !== canvas.title) {
      automations(store).patch(automation.id, { changed_by: user.id });
    }
    // If the canvas is gone by now, patch gives nothing and the earlier record is passed on just
    // for its id; changedCanvasAnswer then reads again and answers "not found".
    const changed = canvasesIn(store).patch(canvas.id, {
      ...pick(body, "title", "icon", "icon_file_id"),
      folder_id,
      ...move,
      updated_at: service.clock.iso(),
    });
    return { data: await changedCanvasAnswer(service, user, changed ?? canvas) };
  },

  deleteCanvas({ user, path, query, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "owner");
    // A canvas with published_from is itself the listing; for another one, the listing that was
    // published from it is looked up.
    const listing = canvas.published_from ? canvas : listingOf(store, canvas.id);
    // Without the caller's consent nothing is deleted. The error carries the listing's id and its
    // installers, so a client can show what is at stake and send the request again with the flag.
    if (listing && !query.delete_marketplace_listing) {
      throw new ServiceError(409, "This also removes a listing of the Marketplace", {
        code: "marketplace_listing_exists",
        data: { template_canvas_id: listing.id, installer_user_ids: installersOf(store, listing.id) },
      });
    }
    store.transaction(() => {
      // Installations stay unless their removal is asked for, too. Listing and canvas go in one
      // transaction, so a failure can't leave only one of them removed.
      const delete_installations = query.delete_marketplace_installations ?? false;
      if (listing) unpublish(service, user, listing, { delete_installations });
      removeCanvas(store, canvas.id);
    });
    return { data: null };
  },

  markCanvasViewed({ user, path, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "viewer");
    // Feeds both the recently viewed list and isListed, which shows canvases open by link only to
    // those who have opened them.
    recordCanvasView(store, user.id, canvas.id, service.clock.iso());
    return { data: null };
  },

  async replaceCanvasPermissions({ user, path, body, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "owner");
    if (isListing(canvas)) throw forbidden("Whom a listing is offered to changes when it is published again");
    const grants = withSentGrants(service, user, canvas.grants, body.permissions);
    // Tested on a copy with the new grants, before the patch: a canvas that would lose its last
    // owner keeps the grants it had.
    checkHasOwner(store, { ...canvas, grants });
    const changed = canvasesIn(store).patch(canvas.id, { grants }) ?? canvas;
    // This call and the next get the grants from before the patch beside the changed canvas, so
    // they can tell new access from old.
    recordInvitations(service, user, changed, canvas.grants);
    tellNewAccess(service, user, changed, canvas.grants, { notify: body.notify ?? false });
    return { data: await changedCanvasAnswer(service, user, changed) };
  },

  requestCanvasAccess({ user, path, body, store, service }) {
    // Read straight from the store: a rights check would turn away the very people who need to
    // ask.
    const canvas = canvasesIn(store).get(path.canvas_id);
    if (!canvas) throw notFound("Canvas", "not_found");
    const isEarlierRequest = (grant: Grant) =>
      grant.grantee_type === "request_access" && grant.grantee_user_id === user.id;
    const request: Grant = {
      grantee_type: "request_access",
      grantee_user_id: user.id,
      permission_level: body.permission_level,
      source: "direct",
    };
    // One request per person: a new one takes the place of the earlier, possibly with another
    // level.
    const others = canvas.grants.filter((grant) => !isEarlierRequest(grant));
    canvasesIn(store).patch(canvas.id, { grants: [...others, request] });
    // Equal lengths mean that no earlier request was dropped. With three grants and none of them
    // this person's request, 3 equals 3 and notice is given; asked again, 3 of 4 remain and nobody
    // is told twice.
    if (others.length === canvas.grants.length) tellAccessRequest(service, user, canvas);
    return { data: null };
  },

  getDefaultChat({ user, path, store }) {
    const canvas = canvasFor(store, user, path.canvas_id, "viewer");
    const chat = defaultChat(store, canvas.id, user);
    return { data: chat ? chatAnswer(chat) : null };
  },
});

/** The event, if the person has no notes of it yet. */
function eventToNote(store: Store, user: Person, id: string): CalendarEventRecord {
  const event = calendarEventFor(store, user, id);
  // Only the person's own canvas stands in the way; notes that others keep of the same event
  // don't.
  const own = canvasesOfEvent(store, event.id).find(({ creator_id }) => creator_id === user.id);
  if (!own) return event;
  throw new ServiceError(409, "You already take notes of this meeting", {
    code: "calendar_event_canvas_exists",
    data: { canvas_id: own.id },
  });
}

/** Colleagues who are invited take notes together. */
function guestGrants(store: Store, user: Person, event: CalendarEventRecord): PermissionGrant[] {
  // Leaves out the person themselves, who already has the creator's grant, and guests of other
  // organisations. A guest without a person record has no organisation to compare and drops out as
  // well.
  return guestsOf(event)
    .filter((id) => id !== user.id && people(store).get(id)?.organization_id === user.organization_id)
    .map((id) => ({ grantee_type: "user", grantee_user_id: id, permission_level: "editor" }));
}

/** Whoever has just lost a canvas by their own change gets no more of it than anybody who hears of it. */
async function changedCanvasAnswer(
  service: ServiceContext,
  user: Person,
  changed: CanvasRecord,
): Promise<Canvas> {
  // The answer has the text, too.
  await service.prepareReading(changed.id);
  // Read after the wait, as the canvas may have been changed or deleted during it.
  const canvas = canvasesIn(service.store).get(changed.id);
  // Told of it now, windows would show a deleted canvas again.
  if (!canvas) throw notFound("Canvas", "not_found");
  const answer = canOpen(service.store, user, canvas) ? canvasAnswer : listedCanvasAnswer;
  return answer(service, user, canvas);
}

/** What one is a member of and, of what anybody with the link may read, what one has opened. */
function isListed(
  store: Store,
  user: Person,
  canvas: CanvasRecord,
  opened: ReadonlyMap<string, string>,
): boolean {
  // Having opened a canvas once is not enough: the right to open it is asked anew, so it leaves
  // the list when its link is closed.
  return isMember(store, user, canvas) || (opened.has(canvas.id) && canOpen(store, user, canvas));
}

/** Those that are named, or all there are. */
function recordsOf(store: Store, ids: Iterable<string> | undefined): readonly CanvasRecord[] {
  if (!ids) return canvasesIn(store).list();
  // An id that is named twice gives one canvas, and ids without a record are skipped rather than
  // refused.
  return [...new Set(ids)].map((id) => canvasesIn(store).get(id)).filter((canvas) => canvas !== undefined);
}
