import type { AuditEvent, AuditEventActor, AuditEventPayload, SortDirection } from "@/api/types";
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
    sent_at: clock.iso(),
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
  const month = monthOf(organizationId, event.sent_at);
  store.transaction(() => {
    if (!auditMonths(store).get(month)) auditMonths(store).put({ id: month });
    auditEvents(store).put({ ...event, month });
  });
}

interface AuditSearch {
  /** Both included. */
  readonly from: string;
  readonly to: string;
  readonly order: SortDirection;
  /** The event before the first one wanted. */
  readonly after?: AuditMoment | undefined;
  readonly limit: number;
  readonly fits: (payload: AuditEventPayload) => boolean;
}

/** The first events that fit. Only as many months are read as it takes to find them. */
export function findAuditEvents(
  store: Store,
  organizationId: string,
  search: AuditSearch,
): AuditEventRecord[] {
  const { from, to, order, after, limit, fits } = search;
  const sign = order === "desc" ? -1 : 1;
  const [firstMonth, lastMonth] = [monthOf(organizationId, from), monthOf(organizationId, to)];
  const months = auditMonths(store)
    .list()
    .map(({ id }) => id)
    .filter((month) => month >= firstMonth && month <= lastMonth)
    .sort((a, b) => sign * compare(a, b));
  let found: AuditEventRecord[] = [];
  for (const month of months) {
    const events = auditEvents(store)
      .list(month)
      .filter((event) => event.sent_at >= from && event.sent_at <= to && fits(event.payload))
      .filter((event) => !after || sign * compareMoments(event, after) > 0)
      .sort((a, b) => sign * compareMoments(a, b));
    found = found.concat(events);
    if (found.length >= limit) break;
  }
  return found.slice(0, limit);
}

/** By time; events of the same millisecond by their ids, which are made in order. */
function compareMoments(a: AuditMoment, b: AuditMoment): number {
  return compare(a.sent_at, b.sent_at) || compare(a.id, b.id);
}

function compare(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

function monthOf(organizationId: string, time: string): string {
  return `${organizationId}/${time.slice(0, "2026-09".length)}`;
}

export type AuditMoment = Pick<AuditEventRecord, "id" | "sent_at">;

export function auditEventAnswer({ id, sent_at, payload }: AuditEventRecord): AuditEvent {
  return { event_id: id, sent_at, name: payload.payload_type, payload };
}

export function actorOf(person: Person): AuditEventActor {
  return { id: person.id, full_name: fullName(person), email: person.email, korvel_support: false };
}
