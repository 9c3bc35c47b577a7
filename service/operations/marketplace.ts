/*
 * Carries an automation's publication from submission through a reviewer's decision to its listing
 * being installed or taken down. Handlers look a record up for the asking user, check what else
 * the step demands, and hand the change to submit, decide, install or unpublish. Where the state
 * of the source matters, prepareReading is awaited before the lookup. The review lists are worked
 * out from the stored publications on each request, through the helpers at the end, so no separate
 * queue has to be kept in step.
 */
import type { PublicationSummary } from "@/api/types";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { pictureAddress } from "../files/files";
import { accessReview } from "../marketplace/access-review";
import { install } from "../marketplace/install";
import {
  checkReviewer,
  historySourceFor,
  pendingFor,
  publicationFor,
  sharedSourceFor,
  sourceFor,
} from "../marketplace/publication-for";
import { decide, submit } from "../marketplace/publish";
import { sourceChanges, sourceState } from "../marketplace/source-state";
import { unpublish } from "../marketplace/unpublish";
import { type CanvasRecord, canvases } from "../records/canvases";
import type { Person } from "../records/people";
import {
  listingOf,
  type PublicationRecord,
  publicationAnswer,
  publications,
  publicationsOf,
  wasLive,
} from "../records/publications";
import { canvasFor } from "../rights/canvases-and-folders";
import { isMember } from "../rights/levels";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

export const marketplace = operations({
  async createPublication({ user, body, store, service }) {
    // The only wait comes first. From the lookup to the submit nothing is awaited, so no other
    // request can change the source in between.
    await service.prepareReading(body.source_canvas_id);
    const source = sourceFor(store, user, body.source_canvas_id);
    return { data: publicationAnswer(store, submit(service, user, source, body)) };
  },

  getPublication: ({ user, path, store }) => ({
    data: publicationAnswer(store, publicationFor(store, user, path.publication_id)),
  }),

  getPublicationIcon({ user, path, store, service }) {
    const { snapshot } = publicationFor(store, user, path.publication_id);
    const url = pictureAddress(service, snapshot.icon_file_id);
    if (!url) throw notFound("Icon");
    return { data: { url } };
  },

  getPublicationAccessReview({ user, path, store }) {
    const { canvas_id, snapshot } = publicationFor(store, user, path.publication_id);
    // The policy and audience under review are those of the snapshot, but the automation itself
    // must still exist to be set against them.
    const source = canvases(store).get(canvas_id);
    if (!source) throw notFound("Automation");
    return { data: accessReview(store, source, snapshot.policy, snapshot.audience) };
  },

  async previewPublicationAccess({ user, path, body, store, service }) {
    await service.prepareReading(path.canvas_id);
    const source = sourceFor(store, user, path.canvas_id);
    // Nothing is submitted yet, so the policy is that of the source as it stands and the audience
    // is the one being considered.
    return { data: accessReview(store, source, sourceState(service, source).policy, body.audience) };
  },

  approvePublication({ user, path, body, store, service }) {
    checkReviewer(user);
    const publication = pendingFor(store, user, path.publication_id);
    // Approving needs no reason and may come without a body, whereas a rejection must have one.
    const approval = { status: "approved", by: user, reason: body?.reason } as const;
    return { data: publicationAnswer(store, decide(service, publication, approval)) };
  },

  rejectPublication({ user, path, body, store, service }) {
    checkReviewer(user);
    const publication = pendingFor(store, user, path.publication_id);
    // Blanks alone don't count as a reason. The check stands before decide, so a refused request
    // leaves the publication pending.
    if (!body.reason.trim()) throw new ServiceError(422, "Say what needs to change");
    const rejection = { status: "rejected", by: user, reason: body.reason } as const;
    return { data: publicationAnswer(store, decide(service, publication, rejection)) };
  },

  withdrawPublication({ user, path, body, store, service }) {
    const publication = pendingFor(store, user, path.publication_id);
    // Being a reviewer doesn't help here: a pending publication of somebody else can be rejected,
    // but not withdrawn.
    if (publication.created_by_user_id !== user.id) {
      throw forbidden("Only who submitted this can withdraw it");
    }
    const withdrawal = { status: "withdrawn", by: user, reason: body.reason } as const;
    return { data: publicationAnswer(store, decide(service, publication, withdrawal)) };
  },

  listCanvasPublications({ user, path, store }) {
    const { id } = historySourceFor(store, user, path.canvas_id);
    const history = publicationsOf(store, id).map((each) => publicationAnswer(store, each));
    return {
      data: {
        publications: history,
        latest_approved: history.find(({ status }) => status === "approved") ?? null,
        template_canvas_id: listingOf(store, id)?.id ?? null,
      },
    };
  },

  async getPublicationSourceStatus({ user, path, store, service }) {
    await service.prepareReading(path.canvas_id);
    // Without changes to compare, the answer is false rather than an error;
    // getPublicationSourceChanges answers the same case with not found.
    const changes = sourceChanges(service, sharedSourceFor(store, user, path.canvas_id));
    return { data: { has_unpublished_changes: (changes?.changed_fields.length ?? 0) > 0 } };
  },

  async getPublicationSourceChanges({ user, path, store, service }) {
    await service.prepareReading(path.canvas_id);
    const changes = sourceChanges(service, sharedSourceFor(store, user, path.canvas_id));
    if (!changes) throw notFound("Submission");
    return { data: changes };
  },

  listPublicationSummaries({ user, query, store }) {
    checkReviewer(user);
    // The status is looked at after the newest version is picked. With version 1 pending and
    // version 2 rejected, the automation isn't in the pending list.
    const newest = newestOf(store, user).filter(({ status }) => !query.pending_only || status === "pending");
    return page(newest, query, ({ canvas_id }) => summaryOf(store, canvas_id));
  },

  getPendingPublicationCount({ user, store }) {
    checkReviewer(user);
    // Counts automations, not submissions, by the same rule as the pending_only list, so that the
    // two agree.
    const pending = newestOf(store, user).filter(({ status }) => status === "pending");
    return { data: { pending_count: pending.length } };
  },

  listReviewedPublications({ user, query, store }) {
    checkReviewer(user);
    // Here each publication stands for itself, so one automation can appear several times. A
    // missing decided_at becomes an empty text, which sorts last in this descending order. The
    // sort works in place on the array that filter made, not on the store's list.
    const decided = ownPublications(store, user)
      .filter((publication) => wasLive(publication) || publication.status === "rejected")
      .sort((a, b) => (b.decided_at ?? "").localeCompare(a.decided_at ?? ""));
    return page(decided, query, (publication) => publicationAnswer(store, publication));
  },

  installTemplate({ user, path, store, service }) {
    const { id } = install(service, user, listingFor(store, user, path.canvas_id));
    return { data: { id } };
  },

  unpublishTemplate({ user, path, body, store, service }) {
    const listing = canvases(store).get(path.canvas_id);
    // A missing listing, one of another organization and a canvas that was never a listing get the
    // same answer, so the reply doesn't tell which it was. Only after this does the role count.
    if (listing?.organization_id !== user.organization_id || !listing.published_from) {
      throw notFound("Listing");
    }
    if (user.role !== "admin" && listing.creator_id !== user.id) {
      throw forbidden("Only admins and its creator can take a listing off the Marketplace");
    }
    unpublish(service, user, listing, body);
    return { data: null };
  },
});

function listingFor(store: Store, user: Person, id: string): CanvasRecord {
  // The right to view is not enough: the canvas must also have published_from set, and the person
  // must pass isMember for it.
  const listing = canvasFor(store, user, id, "viewer");
  if (!listing.published_from || !isMember(store, user, listing)) throw notFound("Listing");
  return listing;
}

/**
 * The review lists and the pending count all read through here, so this filter is what keeps other
 * organizations' publications out of them.
 */
function ownPublications(store: Store, { organization_id }: Person): PublicationRecord[] {
  return publications(store)
    .list()
    .filter((publication) => publication.organization_id === organization_id);
}

/** The newest publication of each automation, what was submitted last first. */
function newestOf(store: Store, user: Person): PublicationRecord[] {
  const newest = new Map<string, PublicationRecord>();
  for (const publication of ownPublications(store, user)) {
    // The version decides, not the place in the list: versions 2, 3 and 1 of one canvas leave 3.
    const known = newest.get(publication.canvas_id);
    if (!known || known.version < publication.version) newest.set(publication.canvas_id, publication);
  }
  return [...newest.values()].sort((a, b) => b.created_at.localeCompare(a.created_at));
}

/** What admins compare: the version that was live last, and the newest one after it. */
function summaryOf(store: Store, canvasId: string): PublicationSummary {
  const history = publicationsOf(store, canvasId);
  // Relies on publicationsOf giving the newest first. An empty history leaves both versions null
  // and is_published false.
  const [newest] = history;
  // With version 3 pending and version 2 live, 2 is the latest approved and 3 the one after it. If
  // the newest is itself the live one, nothing comes after it. If none was ever live, the newest
  // still shows as the one to review. Both come from the same array, so comparing the objects
  // themselves is enough.
  const live = history.find(wasLive);
  return {
    latest_approved: live ? publicationAnswer(store, live) : null,
    is_published: history.some(({ status }) => status === "approved"),
    latest_after_approved: newest && newest !== live ? publicationAnswer(store, newest) : null,
  };
}
