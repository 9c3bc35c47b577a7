import type { AuditEvent, AuditEventActor, AuditEventPayload } from "@/api/types";
import type { AuditEventType } from "@/shared/audit/audit-event-types";
import type { Clock } from "@/shared/clock";
import { createId } from "@/shared/identifiers";
import { requestOrigin } from "../operations/request-origin";
import { recordGroups } from "../store/record-groups";
import { collection, type Store, type StoredRecord } from "../store/store";
import { fullName, type Person } from "./people";

export interface AuditEventRecord extends StoredRecord {
  /** The organisation and the month, such as "org_northwind/2026-09": what is read at once. */
  readonly month: string;
  readonly sent_at: string;
  readonly payload: AuditEventPayload;
}

const auditEvents = recordGroups<AuditEventRecord>("audit-events", "month");

/** The months in which something happened, by the same name. */
const auditMonths = collection<StoredRecord>("audit-months");

interface Ground {
  readonly store: Store;
  readonly clock: Clock;
}

/**
 * Tells the admins of somebody's organisation what that person just did. `details` go to outside log systems as they
 * are: ids and names belong there, never the value of a secret or of a token.
 */
export function recordAuditEvent(
  { store, clock }: Ground,
  type: AuditEventType,
  person: Person,
  details: Readonly<Record<string, unknown>> = {},
): void {
  putAuditEvent(store, person.organization_id, {
    id: createId("event"),
    sent_at: new Date(clock.now()).toISOString(),
    payload: {
      payload_type: type,
      actor: actorOf(person),
      ip_address: requestOrigin()?.ipAddress ?? null,
      ...details,
    },
  });
}

export function putAuditEvent(
  store: Store,
  organizationId: string,
  event: Omit<AuditEventRecord, "month">,
): void {
  const month = `${organizationId}/${event.sent_at.slice(0, "2026-09".length)}`;
  store.transaction(() => {
    if (!auditMonths(store).get(month)) auditMonths(store).put({ id: month });
    auditEvents(store).put({ ...event, month });
  });
}

/** The events of an organisation between two times, both included, oldest first. */
export function auditEventsBetween(
  store: Store,
  organizationId: string,
  { from, to }: { readonly from: string; readonly to: string },
): AuditEventRecord[] {
  const months = auditMonths(store)
    .list()
    .map(({ id }) => id)
    .filter((id) => id.startsWith(`${organizationId}/`))
    .filter((id) => isMonthBetween(id.slice(organizationId.length + 1), from, to));
  return months
    .flatMap((month) => auditEvents(store).list(month))
    .filter(({ sent_at }) => sent_at >= from && sent_at <= to)
    .sort(compareAuditEvents);
}

/** By time; events of the same millisecond by their ids, which are made in order. */
export function compareAuditEvents(a: AuditMoment, b: AuditMoment): number {
  if (a.sent_at !== b.sent_at) return a.sent_at < b.sent_at ? -1 : 1;
  if (a.id === b.id) return 0;
  return a.id < b.id ? -1 : 1;
}

export type AuditMoment = Pick<AuditEventRecord, "id" | "sent_at">;

export function auditEventAnswer({ id, sent_at, payload }: AuditEventRecord): AuditEvent {
  return { event_id: id, sent_at, name: payload.payload_type, payload };
}

export function actorOf(person: Person): AuditEventActor {
  return { id: person.id, full_name: fullName(person), email: person.email, korvel_support: false };
}

function isMonthBetween(month: string, from: string, to: string): boolean {
  return month >= from.slice(0, month.length) && month <= to.slice(0, month.length);
}
