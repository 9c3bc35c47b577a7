/*
 * Takes an automation from submission to a listing that people install from. A submission stores a
 * snapshot with the next version number and supersedes those still pending; it is then left for a
 * decision or approved on the spot. Approval creates the listing the first time. Later it renews
 * the listing's look and grants, then passes content, default model and policy on to the installs
 * that follow this version. The publication must be stored before its followers are looked up.
 */
import type { PublicationCreate, ShareGrantee } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { addCanvas } from "../records/add-canvas";
import { automationOf, automations } from "../records/automations";
import { type CanvasRecord, canvases } from "../records/canvases";
import { creatorGrant, type Grant } from "../records/grants";
import { keepsToItself } from "../records/keeps-to-itself";
import { organizations } from "../records/organizations";
import { type Person, people } from "../records/people";
import {
  followedVersion,
  installsOf,
  listingOf,
  type PublicationRecord,
  publications,
  publicationsOf,
} from "../records/publications";
import { storePolicy } from "../records/restrictions";
import { isKnownGrantee, withSentGrants } from "../rights/sent-grants";
import { showFilesNamedIn } from "../rights/show-files";
import { installedPolicy } from "./installed-policy";
import { sourceState } from "./source-state";

/** Beside everybody in the organisation, who count as none. */
const LARGEST_AUDIENCE = 100;

/** Submits an automation as it is now. What nobody has to approve is live at once. */
export function submit(
  service: ServiceContext,
  person: Person,
  source: CanvasRecord,
  { audience, grants_user_access }: Pick<PublicationCreate, "audience" | "grants_user_access">,
): PublicationRecord {
  const { store } = service;
  // The first of these gives the next version number, so the newest has to come first: after
  // version 4 comes 5, and without any it is 1.
  const earlier = publicationsOf(store, source.id);
  const { id: automationId = "", triggers = [], channels = [] } = automationOf(store, source.id) ?? {};
  const submission: PublicationRecord = {
    id: createId("publication"),
    organization_id: source.organization_id,
    canvas_id: source.id,
    version: (earlier[0]?.version ?? 0) + 1,
    status: "pending",
    created_by_user_id: person.id,
    created_at: service.clock.iso(),
    decided_by_user_id: null,
    decided_at: null,
    decision_reason: null,
    snapshot: {
      ...sourceState(service, source),
      audience: checkedAudience(service, person, audience),
      grants_user_access,
    },
    triggers,
    channels,
    keeps_to_itself: keepsToItself(store, automationId),
  };
  // Superseding and storing belong together, so that no failure in between leaves two pending
  // versions or none.
  store.transaction(() => {
    for (const { id, status } of earlier) {
      if (status === "pending") publications(store).patch(id, { status: "superseded" });
    }
    publications(store).put(submission);
  });
  const organization = organizations(store).get(source.organization_id);
  // Nobody lets others into more than they may themselves without an admin.
  const needsApproval = grants_user_access || organization?.agent_publication_requires_approval === true;
  // This approval names nobody as the one who decided, and it replaces the pending record just
  // stored, under the same id.
  return needsApproval ? submission : decide(service, submission, { status: "approved" });
}

interface Decision {
  readonly status: "approved" | "rejected" | "withdrawn" | "unpublished";
  /** Nobody where no decision was needed. */
  readonly by?: Person;
  readonly reason?: string | null | undefined;
}

/** Notes what became of a publication. An approved one is what people install from now on. */
export function decide(
  service: ServiceContext,
  publication: PublicationRecord,
  { status, by, reason }: Decision,
): PublicationRecord {
  const decided: PublicationRecord = {
    ...publication,
    status,
    decided_by_user_id: by?.id ?? null,
    decided_at: service.clock.iso(),
    decision_reason: reason?.trim() || null,
  };
  // goLive stores the record itself, in one transaction with the listing, so an approval can't be
  // saved without the listing it promises.
  if (status === "approved") goLive(service, decided);
  else publications(service.store).put(decided);
  return decided;
}

function goLive(service: ServiceContext, publication: PublicationRecord): void {
  const { store } = service;
  const { canvas_id, created_by_user_id: authorId, snapshot } = publication;
  const author = people(store).get(authorId);
  // The listing is added in the author's name, so this is checked before anything here is written.
  if (!author) throw new ServiceError(422, "Whoever submitted this is no longer here");
  const { title, icon = null, icon_file_id = null, content } = snapshot;
  const look = { title, icon, icon_file_id };
  const earlier = listingOf(store, canvas_id);
  store.transaction(() => {
    publications(store).put(publication);
    if (earlier) {
      const updated_at = publication.decided_at ?? publication.created_at;
      // Whoever was in the earlier audience but isn't in the new one loses that grant here, while
      // the creator's stays.
      const grants = [...earlier.grants.filter(({ source }) => source === "creator"), ...grantsTo(snapshot)];
      // The content isn't patched with the rest: updateListing hands it to editCanvas after this
      // transaction.
      canvases(store).patch(earlier.id, { ...look, grants, updated_at });
      return;
    }
    const grants = [creatorGrant(author.id), ...grantsTo(snapshot)];
    const listing = { canvas_type: "agent_template", published_from: canvas_id } as const;
    const added = addCanvas(service, author, { ...listing, ...look, content, grants });
    showFilesNamedIn(store, Buffer.from(content), author, { kind: "text", id: added.id });
  });
  // Runs after the transaction, since followedVersion has to find the new publication stored. A
  // first listing has no installs yet, and its content was given when it was added.
  if (earlier) updateListing(service, earlier, publication);
}

/** The listing and what was installed from it follow the version that is live now. */
function updateListing(
  service: ServiceContext,
  listing: CanvasRecord,
  { id: version, snapshot, created_by_user_id: authorId, keeps_to_itself }: PublicationRecord,
): void {
  const { store } = service;
  // Installs that follow another version keep their content, model and policy.
  const installs = installsOf(store, listing.id).filter(
    (canvas) => followedVersion(store, canvas)?.id === version,
  );
  for (const { id } of [listing, ...installs]) service.editCanvas(id, snapshot.content, authorId);
  store.transaction(() => {
    for (const canvas of installs) {
      const automation = automationOf(store, canvas.id);
      if (!automation) continue;
      // A version without a default model sets this to null rather than leaving the model of the
      // version before.
      automations(store).patch(automation.id, { default_model: snapshot.default_model ?? null });
      storePolicy(
        store,
        automation.id,
        installedPolicy(store, canvas, automation, snapshot),
        keeps_to_itself,
      );
    }
  });
}

/** Whom a version is offered to may read its listing. */
export function grantsTo({ audience }: PublicationRecord["snapshot"]): Grant[] {
  // Being marked as direct sets these apart from the creator's grant, which goLive keeps when it
  // replaces the audience.
  return audience.map((grantee) => ({ ...grantee, permission_level: "viewer", source: "direct" }));
}

/** Each once, and only those of the organisation. */
function checkedAudience(
  service: ServiceContext,
  person: Person,
  audience: readonly ShareGrantee[],
): ShareGrantee[] {
  // Counted before duplicates are dropped: 100 picked entries beside the organisation pass, 101
  // are refused.
  if (audience.filter(({ grantee_type }) => grantee_type !== "organization").length > LARGEST_AUDIENCE) {
    throw new ServiceError(422, `Audience can contain at most ${LARGEST_AUDIENCE} entries.`);
  }
  const isForAll = audience.some(({ grantee_type }) => grantee_type === "organization");
  // Beside everybody nobody sees who else was picked, nor that somebody of them has left.
  const named = isForAll
    ? audience.filter((grantee) => isKnownGrantee(service.store, person, grantee))
    : audience;
  const sent = named.map((grantee) => ({ ...grantee, permission_level: "viewer" }) as const);
  const known = withSentGrants(service, person, [], sent);
  // Takes over the grantee fields alone, without the level that was added for the check, and
  // leaves out an id that is empty.
  return known.map(({ grantee_type, grantee_user_id, grantee_group_id }) => ({
    grantee_type: grantee_type as ShareGrantee["grantee_type"],
    ...(grantee_user_id && { grantee_user_id }),
    ...(grantee_group_id && { grantee_group_id }),
  }));
}
