import type { AgentTemplatePublication, BlueprintChannel } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import { type AutomationRecord, automationOf } from "./automations";
import { type CanvasRecord, canvases } from "./canvases";
import { isAmongGrantees } from "./groups";
import { people } from "./people";

/** One submission of an automation to the Marketplace. Only its status changes. */
export interface PublicationRecord
  extends StoredRecord,
    Readonly<Omit<AgentTemplatePublication, "source_canvas_id" | "template_canvas_id">> {
  readonly organization_id: string;
  /** The automation's canvas. */
  readonly canvas_id: string;
  readonly triggers: NonNullable<AutomationRecord["triggers"]>;
  readonly channels: readonly BlueprintChannel[];
  /** Whether its runs open no canvas but its own. */
  readonly keeps_to_itself?: boolean;
}

export const publications = collection<PublicationRecord>("publications", "snapshot.content");

const publicationsOfCanvas = lookup(publications, ({ canvas_id }) => canvas_id);

/** The canvases of listings, by the automation that each was published from. */
const listingsFrom = lookup(canvases, ({ published_from }) => published_from ?? null);

/** The automations that people made from a listing. */
export const installsOf = lookup(canvases, ({ installed_from }) => installed_from ?? null);

/** All of an automation, newest first. */
export function publicationsOf(store: Store, canvasId: string): PublicationRecord[] {
  return [...publicationsOfCanvas(store, canvasId)].sort((a, b) => b.version - a.version);
}

export function listingOf(store: Store, canvasId: string): CanvasRecord | undefined {
  return listingsFrom(store, canvasId)[0];
}

/** What people install from a listing now; undefined once it was taken off the Marketplace. */
export function liveVersion(store: Store, listing: CanvasRecord): PublicationRecord | undefined {
  return publicationsOf(store, listing.published_from ?? "").find(({ status }) => status === "approved");
}

export function wasLive({ status }: PublicationRecord): boolean {
  return status === "approved" || status === "unpublished";
}

/** What was live last: installed automations keep to it when the listing goes. */
export function lastVersion(store: Store, listing: CanvasRecord): PublicationRecord | undefined {
  return publicationsOf(store, listing.published_from ?? "").find(wasLive);
}

/**
 * The version that an installed automation follows: the newest that was offered to its owner, who must not read what is
 * for fewer people. Undefined for any other automation.
 */
export function followedVersion(store: Store, canvas: CanvasRecord): PublicationRecord | undefined {
  const listing = canvas.installed_from ? canvases(store).get(canvas.installed_from) : undefined;
  if (!listing) return undefined;
  const owner = people(store).get(canvas.creator_id);
  const versions = publicationsOf(store, listing.published_from ?? "").filter(wasLive);
  const offered = versions.find(
    ({ snapshot }) => owner && snapshot.audience.some((grantee) => isAmongGrantees(store, grantee, owner)),
  );
  // Who has left the audience of them all keeps to the first.
  return offered ?? versions.at(-1);
}

/** What an automation is told to do: whoever installed it can't change that, also not by a detour. */
export function instructionsOf(store: Store, canvas: CanvasRecord): string {
  return followedVersion(store, canvas)?.snapshot.content ?? canvas.content;
}

/** Who installed a listing, each once. */
export function installersOf(store: Store, listingId: string): string[] {
  return [...new Set(installsOf(store, listingId).map(({ creator_id }) => creator_id))];
}

export function publicationAnswer(store: Store, publication: PublicationRecord): AgentTemplatePublication {
  const {
    organization_id: _,
    canvas_id,
    triggers: _t,
    channels: _c,
    keeps_to_itself: _k,
    ...answer
  } = publication;
  return {
    ...answer,
    source_canvas_id: canvas_id,
    template_canvas_id: listingOf(store, canvas_id)?.id ?? null,
  };
}

/** Whether an automation can be offered to others: what came from there can't. */
export function isPublishable(store: Store, canvas: CanvasRecord): boolean {
  return canvas.canvas_type === "agent" && !canvas.installed_from && Boolean(automationOf(store, canvas.id));
}
