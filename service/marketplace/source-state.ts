/*
 * Sets what a canvas would publish now against the snapshot of an earlier publication, and names
 * the fields that differ. The present state is gathered from the canvas, its automation and the
 * stored policy. The earlier snapshot is cut to the same shape, and both sides pass through the
 * same normalising step, so that differences of mere form don't count.
 */
import type { PublicationSourceChanges, PublicationSourceState } from "@/api/types";
import type { ServiceContext } from "../context";
import { pictureAddress } from "../files/files";
import { automationOf } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { CREATOR, handOver } from "../records/creator-places";
import { people } from "../records/people";
import { type PublicationRecord, publicationsOf } from "../records/publications";
import { storedPolicy } from "../records/restrictions";
import { policyOfSnapshot, policySnapshot } from "../records/snapshot-policy";

const FIELDS = ["title", "icon", "icon_file_id", "content", "default_model", "policy"] as const;

/** What people would install if the automation were published at this moment. */
export function sourceState(service: ServiceContext, { id }: CanvasRecord) {
  const { store } = service;
  // Only the id of the given record is used. If no canvas is found, title and content become empty
  // strings instead of an error.
  const canvas = service.readCanvas(id);
  const automation = automationOf(store, id);
  const policy = automation && storedPolicy(store, automation.id);
  const creator = canvas && people(store).get(canvas.creator_id);
  return {
    title: canvas?.title ?? "",
    icon: canvas?.icon ?? null,
    icon_file_id: canvas?.icon_file_id ?? null,
    content: canvas?.content ?? "",
    default_model: automation?.default_model ?? null,
    policy: policySnapshot(
      store,
      canvas?.organization_id ?? "",
      policy && creator ? handOver(policy, creator, CREATOR) : policy,
    ),
  } satisfies PublicationSourceState;
}

/** What has changed since the automation was submitted last; undefined if that never was, or was taken back. */
export function sourceChanges(
  service: ServiceContext,
  canvas: CanvasRecord,
): PublicationSourceChanges | undefined {
  // The first match wins, so the order of publicationsOf decides. An unpublished one is passed
  // over.
  const compared = publicationsOf(service.store, canvas.id).find(isCompared);
  if (!compared) return undefined;
  // These two have no counterpart in sourceState and would leave the two sides unlike in shape.
  const { audience: _, grants_user_access: _grants, ...baseline } = compared.snapshot;
  const current = sourceState(service, canvas);
  return {
    baseline_version: compared.version,
    baseline_status: compared.status,
    changed_fields: FIELDS.filter((field) => comparable(baseline, field) !== comparable(current, field)),
    baseline,
    current,
    baseline_icon_url: pictureAddress(service, baseline.icon_file_id),
    current_icon_url: pictureAddress(service, current.icon_file_id),
  };
}

function isCompared({ status }: PublicationRecord): boolean {
  return status === "approved" || status === "pending" || status === "rejected";
}

/** Blank lines at the end are no change, and neither is the new name of a system. */
function comparable(state: PublicationSourceState, field: (typeof FIELDS)[number]): string {
  if (field === "policy") return JSON.stringify(policyOfSnapshot(state.policy ?? {}));
  // Null and an empty string count as equal, and "Plan " equals "Plan".
  return (state[field] ?? "").trim();
}
