import type { Canvas, PromptBlueprint } from "@/api/types";
import { triggerAnswer } from "../automations/trigger-answers";
import type { ServiceContext } from "../context";
import { isOwner } from "../rights/levels";
import { type CanvasRecord, canvases } from "./canvases";
import { type Person, userOf } from "./people";
import {
  installersOf,
  installsOf,
  isPublishable,
  lastVersion,
  listingOf,
  type PublicationRecord,
} from "./publications";
import { labelledPolicy } from "./restrictions";
import { policyOfSnapshot } from "./snapshot-policy";

/** Cards show the first lines of the instructions. Who opens a listing gets them whole. */
const LISTED_LENGTH = 1000;

/** What the Marketplace adds to a canvas: to a listing, to what was installed from one, and to what can become one. */
export function marketplaceFields(
  service: ServiceContext,
  person: Person,
  canvas: CanvasRecord,
): Partial<Canvas> {
  const { store } = service;
  if (canvas.canvas_type === "agent_template") return listingFields(service, person, canvas);
  if (canvas.installed_from) {
    return {
      source_template_canvas_id: canvas.installed_from,
      source_template: { creator: userOf(service, canvases(store).get(canvas.installed_from)?.creator_id) },
    };
  }
  // Only its owners offer an automation to others.
  if (!isPublishable(store, canvas) || !isOwner(store, person, canvas)) return {};
  return { published_template_canvas_id: listingOf(store, canvas.id)?.id ?? null };
}

function listingFields(service: ServiceContext, person: Person, listing: CanvasRecord): Partial<Canvas> {
  const { store } = service;
  const version = lastVersion(store, listing);
  const source = listing.published_from ?? null;
  const own = installsOf(store, listing.id).find(({ creator_id }) => creator_id === person.id);
  const installers = installersOf(store, listing.id);
  return {
    content: listing.content.slice(0, LISTED_LENGTH),
    source_canvas_id: source,
    listing_source_canvas_id: source,
    install_count: installers.length,
    installer_user_ids: installers,
    current_user_install_canvas_id: own?.id ?? null,
    ...(version && { prompt_blueprint: definitionOf(service, listing, version) }),
  };
}

/** Nothing starts a listing itself: it has no addresses of its own. */
function definitionOf(
  service: ServiceContext,
  { id: canvas_id, organization_id }: CanvasRecord,
  { id, snapshot, triggers, channels }: PublicationRecord,
): PromptBlueprint {
  const automation = { id, canvas_id, enabled: false };
  return {
    ...automation,
    name: snapshot.title,
    triggers: triggers.map((trigger) => {
      const answer = triggerAnswer(service, automation, trigger, false);
      return answer.type === "rrule" ? answer : { ...answer, data: null };
    }),
    channels: [...channels],
    run_as_user: null,
    policy: labelledPolicy(service, organization_id, policyOfSnapshot(snapshot.policy)),
    default_model: snapshot.default_model ?? null,
    memory_canvas_id: null,
  };
}
