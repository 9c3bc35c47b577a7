/*
 * Draws a secret's uses as a table with time, user and command, and on demand the raw payload in a
 * second row. Which payloads are shown is the caller's state: a toggle builds a new set of ids and
 * hands it to onExpandedIdsChange. Users are looked up together for all rows, and each row then
 * takes its own from the map.
 */
import { DateTime } from "luxon";
import { Fragment } from "react";
import type { AuditEvent, AuditEventPayload } from "@/api/types";
import { AuditEventActorCell } from "@/client/admin/audit/events/audit-event-actor-cell";
import {
  AuditEventPayloadRow,
  AuditEventPayloadToggle,
  AuditEventTime,
} from "@/client/admin/audit/events/audit-event-parts";
import { useUsersByIds } from "@/client/core/queries/users";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";

/**
 * Has to match the number of heads below, since the payload's row is told to take this many
 * columns.
 */
const COLUMNS = 4;

interface SecretUsageRowsProps {
  readonly events: readonly AuditEvent[];
  /** Of the events whose payload is shown. */
  readonly expandedIds: ReadonlySet<string>;
  readonly onExpandedIdsChange: (ids: ReadonlySet<string>) => void;
}

export function SecretUsageRows({ events, expandedIds, onExpandedIdsChange }: SecretUsageRowsProps) {
  // Events with another type of payload are dropped here, even if the caller passes them.
  const uses = events.filter(({ payload }) => payload.payload_type === "secret_accessed");
  // An event without an actor, or whose actor has no string as id, adds nothing to the lookup. Its
  // row is still drawn, with whatever actor the payload holds.
  const { usersById } = useUsersByIds(
    uses.map(({ payload }) => payload.actor?.id).filter((id) => typeof id === "string"),
  );
  const toggle = (id: string) => {
    // A copy, because the caller's set is its state: React would not notice a change made inside
    // the same set.
    const ids = new Set(expandedIds);
    // delete returns false when the id was not in the set, and only then is it added. With a and b
    // expanded, toggling b leaves a, and toggling c gives a, b and c.
    if (!ids.delete(id)) ids.add(id);
    onExpandedIdsChange(ids);
  };
  return (
    <Table className="min-w-140 table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="w-40 pl-4">When</TableHead>
          <TableHead className="w-46">User</TableHead>
          <TableHead>Command</TableHead>
          <TableHead className="w-12">
            <span className="sr-only">Raw payload</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {uses.map(({ event_id, sent_at, payload }) => {
          const isExpanded = expandedIds.has(event_id);
          // One event can take two table rows, so the key sits on the fragment around them.
          return (
            <Fragment key={event_id}>
              <TableRow>
                <TableCell className="h-11 truncate py-0 pl-4 tabular-nums">
                  <AuditEventTime time={DateTime.fromISO(sent_at)} />
                </TableCell>
                <TableCell className="py-0">
                  <AuditEventActorCell
                    actor={payload.actor}
                    resolvedUser={usersById.get(payload.actor?.id ?? "")}
                  />
                </TableCell>
                <TableCell className="truncate py-0 font-mono text-xs">
                  {secretUsageCommand(payload)}
                </TableCell>
                <TableCell className="py-0 pr-4">
                  <AuditEventPayloadToggle
                    isExpanded={isExpanded}
                    onToggle={() => toggle(event_id)}
                    analyticsId="secret-usage-toggle-payload"
                    analyticsCategory="org-secret-usage-log"
                  />
                </TableCell>
              </TableRow>
              {isExpanded && <AuditEventPayloadRow payload={payload} columns={COLUMNS} />}
            </Fragment>
          );
        })}
      </TableBody>
    </Table>
  );
}

/** The command that was given the secret or, where none is told, what ran it. */
function secretUsageCommand({ arguments: given, tool_name: tool }: AuditEventPayload): string {
  // The arguments may be missing or of another shape. The first test rules out null, whose typeof
  // is "object" too, and both tests must come before "in", which throws on anything that is not an
  // object.
  const command = given && typeof given === "object" && "command" in given ? given.command : undefined;
  if (typeof command === "string") return command;
  // Also reached when there is a command that is not a string. With no tool name either, the cell
  // is left blank.
  return typeof tool === "string" ? tool : "";
}
