import { DateTime } from "luxon";
import { Fragment } from "react";
import type { AuditEvent } from "@/api/types";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUsersByIds } from "@/client/core/queries/users";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { AuditEventActorCell } from "./audit-event-actor-cell";

const COLUMNS = 5;

interface AuditEventRowsProps {
  readonly events: readonly AuditEvent[];
  /** Of the events whose payload is shown. */
  readonly expandedIds: ReadonlySet<string>;
  readonly onExpandedIdsChange: (ids: ReadonlySet<string>) => void;
}

export function AuditEventRows({ events, expandedIds, onExpandedIdsChange }: AuditEventRowsProps) {
  const { usersById } = useUsersByIds(
    events.map(({ payload }) => payload.actor?.id).filter((id) => typeof id === "string"),
  );
  const toggle = (id: string) => {
    const ids = new Set(expandedIds);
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
          const { event_id, sent_at, name, payload } = event;
          const isExpanded = expandedIds.has(event_id);
          return (
            <Fragment key={event_id}>
              <TableRow>
                <TableCell className="h-11 truncate py-0 pl-4 tabular-nums">
                  <EventTime time={DateTime.fromISO(sent_at)} />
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
                  <AuditEventPayloadToggle isExpanded={isExpanded} onToggle={() => toggle(event_id)} />
                </TableCell>
              </TableRow>
              {isExpanded && <PayloadRow event={event} />}
            </Fragment>
          );
        })}
      </TableBody>
    </Table>
  );
}

function EventTime({ time }: { readonly time: DateTime<true> | DateTime<false> }) {
  const uses24HourClock = useUses24HourClock();
  return (
    // Days of another year stand without their time.
    <time
      dateTime={time.toISO() ?? undefined}
      title={time.toLocaleString(DateTime.DATETIME_FULL_WITH_SECONDS)}
    >
      {formatDateTimeLabel(time, uses24HourClock)}
    </time>
  );
}

interface AuditEventPayloadToggleProps {
  readonly isExpanded: boolean;
  readonly onToggle: () => void;
}

function AuditEventPayloadToggle({ isExpanded, onToggle }: AuditEventPayloadToggleProps) {
  const label = isExpanded ? "Hide raw payload" : "Show raw payload";
  return (
    <Tooltip content={label}>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={label}
        aria-expanded={isExpanded}
        onClick={onToggle}
        analyticsId="audit-event-toggle-payload"
        analyticsCategory="audit-log"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </Button>
    </Tooltip>
  );
}

function PayloadRow({ event: { event_id, payload } }: { readonly event: AuditEvent }) {
  return (
    <TableRow className="hover:bg-transparent">
      <TableCell colSpan={COLUMNS} className="px-4 py-3">
        <pre className="whitespace-pre-wrap font-mono text-xs leading-relaxed wrap-anywhere">
          {JSON.stringify({ event_id, ...payload }, null, 2)}
        </pre>
      </TableCell>
    </TableRow>
  );
}
