/*
 * Fills Northwind's marketplace with offers in different stages of being published. sowOffer takes
 * one offer from start to end: first the author's own automation, then a publication for each
 * version, and, if some version was live, a listing and a copy for each installer. The author's
 * canvas follows the newest text, while listing and copies follow the last live snapshot, so the
 * two can differ. Ids are built from the offer's handle, which ties the records together and has
 * to be unique among the offers.
 */
import type { PublicationStatus, RestrictionPolicyBody, ShareGrantee } from "@/api/types";
import { DAY_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { grantsTo } from "../marketplace/publish";
import { automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { type PublicationRecord, publications, wasLive } from "../records/publications";
import { storePolicy } from "../records/restrictions";
import { policySnapshot } from "../records/snapshot-policy";
import type { Store } from "../store/store";
import { canvasId, sowCanvas } from "./canvas-seed";
import { NORTHWIND } from "./northwind";

/**
 * One submission of an offer. Its number isn't written down: it is the position in the versions
 * list, counted from 1. Left-out fields get their defaults in publicationOf, such as the whole
 * organization as audience.
 */
interface VersionSeed {
  readonly status: PublicationStatus;
  readonly content: string;
  readonly audience?: readonly ShareGrantee[];
  readonly grants_user_access?: boolean;
  readonly policy?: RestrictionPolicyBody;
  /** Nobody had to decide where it is left out. */
  readonly decided_by?: string;
  readonly reason?: string;
}

interface OfferSeed {
  readonly handle: string;
  readonly title: string;
  readonly icon?: string;
  readonly author: string;
  readonly submitted_at: string;
  /** Oldest first. */
  readonly versions: readonly VersionSeed[];
  /** Where somebody went on writing after the last submission. */
  readonly content?: string;
  /**
   * A recurrence rule such as FREQ=WEEKLY;BYDAY=MO. Without it the automation, its publications
   * and the installed copies have no triggers.
   */
  readonly schedule?: string;
  /**
   * User ids. They have an effect only if the offer has a version that was live, since otherwise
   * there is nothing to install.
   */
  readonly installers?: readonly string[];
}

const EVERYBODY: ShareGrantee = { grantee_type: "organization" };
const READ_SLACK: RestrictionPolicyBody = {
  version: 1,
  default_access: "read_only",
  system_overrides: [{ system: "slack", access: "read_only", resource_overrides: [] }],
};
/**
 * Asks for more than READ_SLACK does: full access to Slack, and GitHub named as a second system.
 * The second version of the release checklist uses it, so its two versions differ in what they may
 * do and not only in their text.
 */
const WRITE_SLACK: RestrictionPolicyBody = {
  version: 1,
  default_access: "read_only",
  system_overrides: [
    { system: "slack", access: "full_access", resource_overrides: [] },
    { system: "github", access: "read_only", resource_overrides: [] },
  ],
};

/**
 * Shared by both versions of the release checklist. It ends in a line break, so that the second
 * version can append step 3 on a line of its own.
 */
const CHECKLIST = `Look at what is planned for the next release.

1. List what has no owner yet
2. Name each step that has to wait for another one
`;

const OFFERS: readonly OfferSeed[] = [
  {
    handle: "callbrief",
    title: "Customer call brief",
    icon: "📞",
    author: "user_ben",
    submitted_at: "2026-10-06T09:00:00.000Z",
    schedule: "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR",
    versions: [
      {
        status: "approved",
        content:
          "Before each call with a customer, sum up what we know of them in five lines. Name what we promised last time.\n",
      },
    ],
    installers: ["user_ana", "user_leila", "user_noah", "user_freya"],
  },
  {
    handle: "releasechecklist",
    title: "Release checklist",
    icon: "🚀",
    author: "user_ana",
    submitted_at: "2026-10-07T09:00:00.000Z",
    versions: [
      { status: "approved", content: CHECKLIST, policy: READ_SLACK, decided_by: "user_ingrid" },
      {
        status: "pending",
        content: `${CHECKLIST}3. Post what is left into the release channel\n`,
        policy: WRITE_SLACK,
        grants_user_access: true,
      },
    ],
    installers: ["user_ben"],
  },
  {
    handle: "pullsummary",
    title: "Pull request summary",
    author: "user_noah",
    submitted_at: "2026-10-08T09:00:00.000Z",
    versions: [{ status: "approved", content: "Tell in three sentences what was merged since yesterday.\n" }],
    content: "Tell in three sentences what was merged since yesterday, and what waits for a review.\n",
  },
  {
    handle: "invoicereminder",
    title: "Invoice reminder",
    icon: "💶",
    author: "user_freya",
    submitted_at: "2026-10-09T09:00:00.000Z",
    versions: [
      {
        status: "approved",
        content: "List the invoices that are due this week, the largest first.\n",
        audience: [{ grantee_type: "admins" }, { grantee_type: "group", grantee_group_id: "group_finance" }],
        decided_by: "user_ana",
        reason: "Helps finance at the end of each month.",
      },
      {
        status: "rejected",
        content: "Write to every customer whose invoice is due this week.\n",
        decided_by: "user_ana",
        reason: "Draft these mails instead of sending them. Somebody should read each one first.",
      },
    ],
  },
  {
    handle: "newhirewelcome",
    title: "New hire welcome",
    icon: "👋",
    author: "user_ana",
    submitted_at: "2026-10-12T09:00:00.000Z",
    versions: [
      { status: "superseded", content: "Greet whoever joined this week.\n" },
      {
        status: "approved",
        content: "Greet whoever joined this week, and name three canvases worth reading first.\n",
        decided_by: "user_ingrid",
      },
    ],
    installers: ["user_ingrid", "user_leila"],
  },
  {
    handle: "competitornews",
    title: "Competitor news",
    author: "user_ben",
    submitted_at: "2026-10-13T09:00:00.000Z",
    versions: [
      {
        status: "pending",
        content: "Read the news pages of our competitors. Report what touches our plan, with links.\n",
        audience: [
          { grantee_type: "user", grantee_user_id: "user_ana" },
          { grantee_type: "group", grantee_group_id: "group_product" },
        ],
      },
    ],
  },
  {
    handle: "standupnotes",
    title: "Stand-up notes",
    author: "user_leila",
    submitted_at: "2026-10-14T09:00:00.000Z",
    versions: [
      {
        status: "unpublished",
        content: "Collect what everybody wrote this morning into one list.\n",
        decided_by: "user_ana",
        reason: "The weekly synthesis does this now.",
      },
    ],
  },
  {
    handle: "lunchmenu",
    title: "Lunch menu",
    icon: "🍜",
    author: "user_mila",
    submitted_at: "2026-10-15T09:00:00.000Z",
    versions: [
      {
        status: "withdrawn",
        content: "Post what the canteen cooks today.\n",
        decided_by: "user_mila",
      },
    ],
  },
];

/** Listings and submissions in every state. Their automations are their authors' alone. */
export function seedMarketplace({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const offer of OFFERS) sowOffer(store, offer);
  });
}

/**
 * The steps build on each other: the author's canvas is sown before it is patched and before an
 * automation points to it, and publications are built before the search for a live one. Optional
 * fields are settled at the top, with null for a missing icon and an empty list for missing
 * installers.
 */
function sowOffer(store: Store, offer: OfferSeed): void {
  const { handle, title, icon = null, author, submitted_at, versions, installers = [] } = offer;
  const id = canvasId(handle);
  const newest = versions.at(-1);
  const canvas = { title, creator_id: author, updated_at: submitted_at };
  const triggers = offer.schedule ? [scheduleOf(handle, offer.schedule)] : [];
  // Text written after the last submission comes first, then the newest version's. For the pull
  // request summary the author's canvas therefore already mentions reviews, while the submitted
  // version doesn't.
  sowCanvas(store, { ...canvas, id, type: "agent", content: offer.content ?? newest?.content ?? "" });
  canvases(store).patch(id, { icon });
  automations(store).put({ id: `blueprint_${handle}`, canvas_id: id, enabled: false, triggers });
  // The author's automation takes the policy of the newest version, whether or not that version
  // was accepted.
  storePolicy(store, `blueprint_${handle}`, newest?.policy);

  const submitted = versions.map((version, index) => publicationOf(store, offer, version, index + 1));
  // publicationOf leaves triggers empty; the offer's own are laid over that here, so the versions
  // of an offer share one schedule.
  for (const publication of submitted) publications(store).put({ ...publication, triggers });
  // Searches from the newest version backwards, so a later submission that was never live doesn't
  // hide an earlier one that was.
  const live = submitted.findLast(wasLive);
  // Without a live version the offer ends here, with the author's automation and the publications
  // but no listing.
  if (!live) return;

  const listing = canvasId(`${handle}offer`);
  const { content } = live.snapshot;
  const grants = grantsTo(live.snapshot);
  // The listing is a canvas of its own type with the live text, open to the audience of that
  // snapshot. Its published_from leads back to the author's canvas, and the installed copies point
  // to the listing in turn.
  sowCanvas(store, { ...canvas, id: listing, type: "agent_template", content, grants });
  canvases(store).patch(listing, { icon, published_from: id });
  for (const installer of installers) {
    // Cuts "user_" off, so that user_ana's copy of callbrief gets its id from "callbriefana". The
    // automation and trigger ids below keep the whole user id.
    const own = canvasId(`${handle}${installer.replace("user_", "")}`);
    sowCanvas(store, { ...canvas, id: own, creator_id: installer, type: "agent", content });
    canvases(store).patch(own, { icon, installed_from: listing });
    const definition = { id: `blueprint_${handle}_${installer}`, canvas_id: own, enabled: false };
    // Each copy has its own automation, switched off like the author's. The trigger ids get the
    // installer appended, as in trigger_callbrief_user_ana, because copies that shared an id
    // couldn't be told apart.
    automations(store).put({
      ...definition,
      triggers: triggers.map((each) => ({ ...each, id: `${each.id}_${installer}` })),
    });
    // Version numbers start at 1 and the list at 0, hence the minus one. The copy gets the policy
    // of the version it was made from and not the newest one: with version 1 of the release
    // checklist live, that is READ_SLACK, while the author's automation has WRITE_SLACK.
    storePolicy(store, definition.id, versions[live.version - 1]?.policy);
  }
}

function publicationOf(
  store: Store,
  { handle, title, icon, author, submitted_at }: OfferSeed,
  version: VersionSeed,
  number: number,
): PublicationRecord {
  // Versions are spaced a day apart: the first is created at submitted_at, the second 24 hours
  // later.
  const created_at = daysAfter(submitted_at, number - 1);
  // Pending and superseded versions have no time of decision. The others get one a quarter of a
  // day, six hours, after they were created, even where decided_by is left out and the decider
  // stays null.
  const isOpen = version.status === "pending" || version.status === "superseded";
  return {
    id: `publication_${handle}_${number}`,
    organization_id: NORTHWIND,
    canvas_id: canvasId(handle),
    version: number,
    status: version.status,
    created_by_user_id: author,
    created_at,
    decided_by_user_id: version.decided_by ?? null,
    decided_at: isOpen ? null : daysAfter(created_at, 0.25),
    decision_reason: version.reason ?? null,
    snapshot: {
      title,
      icon: icon ?? null,
      icon_file_id: null,
      content: version.content,
      default_model: null,
      policy: policySnapshot(store, NORTHWIND, version.policy),
      audience: [...(version.audience ?? [EVERYBODY])],
      grants_user_access: version.grants_user_access ?? false,
    },
    triggers: [],
    channels: [],
  };
}

/**
 * Times are given for Madrid, starting at 08:30 there. next_run_at stays null, so no coming run is
 * recorded for these triggers.
 */
function scheduleOf(handle: string, rrule_expression: string) {
  return {
    id: `trigger_${handle}`,
    type: "rrule",
    rrule_expression,
    timezone: "Europe/Madrid",
    start_at: "2026-10-05T08:30:00+02:00",
    next_run_at: null,
  } as const;
}

/**
 * Days may be fractions, as in the 0.25 above. The result is in UTC whatever offset the input has,
 * and a text that can't be read as a time makes toISOString throw.
 */
function daysAfter(time: string, days: number): string {
  return new Date(Date.parse(time) + days * DAY_MS).toISOString();
}
