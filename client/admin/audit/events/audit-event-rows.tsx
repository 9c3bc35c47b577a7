/*
 * Lays out one page of audit events as a table, with an optional second row per event for its raw
 * payload. The users behind the events are looked up together, and each actor cell gets its own
 * record from that result. Which payloads are open is held by the parent: a toggle builds the next
 * set of ids and hands it up, and the rows change when that set comes back as a prop.
 */
import { DateTime } from "luxon";
import { Fragment } from "react";
import type { AuditEvent } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { AuditEventActorCell } from "./audit-event-actor-cell";
import { AuditEventPayloadRow, AuditEventPayloadToggle, AuditEventTime } from "./audit-event-parts";

/**
 * Has to equal the number of header cells below: When, Event, User, IP and the payload button.
 * Change it together with them, or an opened payload no longer spans the table's width.
 */
const COLUMNS = 5;

interface AuditEventRowsProps {
  readonly events: readonly AuditEvent[];
  /** Of the events whose payload is shown. */
  readonly expandedIds: ReadonlySet<string>;
  readonly onExpandedIdsChange: (ids: ReadonlySet<string>) => void;
}

export function AuditEventRows({ events, expandedIds, onExpandedIdsChange }: AuditEventRowsProps) {
  // Events without an actor or without an id are dropped before the lookup. An id occurs once per
  // event, so three events by one person put the same id in the list three times.
  const { usersById } = useUsersByIds(
    events.map(({ payload }) => payload.actor?.id).filter((id) => typeof id === "string"),
  );
  const toggle = (id: string) => {
    // Works on a copy, since the set belongs to the parent. Changing it in place would also hand
    // React the same object again, and the state update would be skipped.
    const ids = new Set(expandedIds);
    // Delete returns true if the id was there, so one call both tests and removes. From a and b,
    // toggling b leaves a, while toggling c gives a, b and c.
    if (!ids.delete(id)) ids.add(id);
    onExpandedIdsChange(ids);
  };
  return (
    <Table className="min-w-160 table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="w-40 pl-4">When</TableHead>
          <TableHead className="w-46">Event</TableHead>
          <TableHead>User</TableHead>
          <TableHead className="w-32">IP</TableHead>
          <TableHead className="w-12">
            <span className="sr-only">Raw payload</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {events.map((event) => {
          // The id lies beside the payload, not in it. It is put in front when the payload is
          // opened, so that the JSON begins with it; a field of the same name inside the payload
          // would take its place.
          const { event_id, sent_at, name, payload } = event;
          const isExpanded = expandedIds.has(event_id);
          // An event can yield two sibling rows, so the key sits on a Fragment around both.
          return (
            <Fragment key={event_id}>
              <TableRow>
                <TableCell className="h-11 truncate py-0 pl-4 tabular-nums">
                  <AuditEventTime time={DateTime.fromISO(sent_at)} />
                </TableCell>
                <TableCell className="truncate py-0 font-mono text-xs">{name}</TableCell>
                <TableCell className="py-0">
                  <AuditEventActorCell
                    actor={payload.actor}
                    resolvedUser={usersById.get(payload.actor?.id ?? "")}
                  />
                </TableCell>
                <TableCell className="truncate py-0 font-mono text-xs">{payload.ip_address ?? "—"}</TableCell>
                <TableCell className="py-0 pr-4">
                  <AuditEventPayloadToggle
                    isExpanded={isExpanded}
                    onToggle={() => toggle(event_id)}
                    analyticsId="audit-event-toggle-payload"
                    analyticsCategory="audit-log"
                  />
                </TableCell>
              </TableRow>
              {isExpanded && <AuditEventPayloadRow payload={{ event_id, ...payload }} columns={COLUMNS} />}
            </Fragment>
          );
        })}
      </TableBody>
    </Table>
  );
}
