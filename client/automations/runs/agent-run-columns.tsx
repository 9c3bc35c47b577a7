/*
 * Defines the columns for tables of runs, in one set for a single automation and one for several.
 * The second puts a name in front and reuses the first, exchanging only the status cell, so a
 * change to a shared column shows in both. The cells take the run from the row and cope with runs
 * that have no execution, title or creator.
 */
import { userDisplayName } from "@/client/core/format/people";
import { Icon } from "@/client/kit/icons/icon";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { CreatedTime } from "@/client/library/table/created-time";
import { RowFace } from "@/client/library/table/row-face";
import { RunElapsedTime } from "./run-elapsed-time";
import { type BlueprintRun, runStatusLabel } from "./run-status";
import { RunStatusRing } from "./run-status-ring";

/** What a list of runs tells of each. */
export const agentRunColumns: DataTableColumn<BlueprintRun>[] = [
  {
    id: "started",
    header: "Started",
    cell: ({ row }) => <CreatedTime createdAt={row.original.created_at} />,
    // Has room for a date of last year with its time.
    size: 144,
    minSize: 100,
  },
  {
    id: "status",
    header: "Status",
    // Without a name column this cell is the only one to identify the run, so it can't be hidden
    // and falls back to the title.
    cell: ({ row }) => <RunMessage run={row.original} />,
    size: 600,
    minSize: 280,
    enableHiding: false,
    meta: { loadingShape: "title" },
  },
  {
    id: "duration",
    header: "Duration",
    cell: ({ row }) => <RunElapsedTime run={row.original} />,
    size: 90,
    minSize: 70,
  },
  {
    id: "by",
    header: "By",
    cell: ({ row }) => <RunPerson run={row.original} />,
    size: 56,
    minSize: 48,
    meta: { loadingShape: "face" },
  },
  {
    id: "open",
    header: "",
    // The arrow is only visual; the hidden word gives the cell a text for screen readers.
    cell: () => (
      <>
        <Icon name="IconChevronRight" size={14} className="text-icon-stroke" />
        <span className="sr-only">Open</span>
      </>
    ),
    size: 24,
    minSize: 24,
    maxSize: 24,
    enableResizing: false,
    enableHiding: false,
    meta: { className: "[&>a]:px-1" },
  },
];

/** Where runs of several automations stand together, each tells whose it is. */
export const namedRunColumns: DataTableColumn<BlueprintRun>[] = [
  {
    id: "name",
    header: "Name",
    // The title stands here, which is why the status cell below is exchanged for one that doesn't
    // repeat it.
    cell: ({ row: { original } }) => <RunName run={original} />,
    size: 200,
    minSize: 120,
    enableHiding: false,
  },
  ...agentRunColumns.map(
    (column): DataTableColumn<BlueprintRun> =>
      column.id === "status"
        ? { ...column, cell: ({ row }) => <RunOutcome run={row.original} />, size: 440, minSize: 200 }
        : column,
  ),
];

interface CellProps {
  readonly run: BlueprintRun;
}

function RunName({ run: { title } }: CellProps) {
  // `||` rather than `??`, so that an empty title also gets the substitute.
  const name = title || "Untitled run";
  return (
    <span data-editor-tooltip={name} className="posthog-sensitive block truncate font-medium">
      {name}
    </span>
  );
}

/**
 * Takes the first text that isn't empty: the execution's message, then the title, then nothing.
 */
function RunMessage({ run }: CellProps) {
  return <StatusLine run={run} text={run.agent_execution?.status_message || run.title || ""} />;
}

/** Beside its name a run that left no message says at least how it stands. */
function RunOutcome({ run }: CellProps) {
  // The empty object stands in for a run without an execution; both values are then undefined and
  // the text ends up empty.
  const { status, status_message } = run.agent_execution ?? {};
  return <StatusLine run={run} text={status_message || (status ? runStatusLabel(status) : "")} />;
}

/**
 * The ring needs a status and is left out when there is no execution. The tooltip has the whole
 * text, as the visible one is cut to the column's width.
 */
function StatusLine({ run: { agent_execution }, text }: CellProps & { readonly text: string }) {
  return (
    <span data-editor-tooltip={text} className="flex items-center gap-2">
      {agent_execution && <RunStatusRing status={agent_execution.status} />}
      <span className="posthog-sensitive truncate">{text}</span>
    </span>
  );
}

function RunPerson({ run: { creator, agent_execution } }: CellProps) {
  const invoker = agent_execution?.invoked_by_user;
  // Whoever invoked the run goes before its creator. If Ana invoked a run that Ben created, the
  // face is Ana's and the tooltip reads "Invoked by Ana · Ran as Ben".
  const person = invoker ?? creator;
  // The cell stays empty when neither is known.
  if (!person) return null;
  const worker = creator ? userDisplayName(creator) : "";
  return (
    <span
      data-editor-tooltip={
        invoker ? `Invoked by ${userDisplayName(invoker)} · Ran as ${worker}` : `Run by ${worker}`
      }
      className="inline-flex align-middle"
    >
      <RowFace person={person} />
    </span>
  );
}
