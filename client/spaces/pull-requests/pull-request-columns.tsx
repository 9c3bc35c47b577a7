/*
 * Describes how one branch of a run is drawn as a table row, with each cell reading the row's
 * canvas or branch state. The column list is a module constant that stays the same object between
 * renders, so it can't hold the current sort. Sortable headers take the sort and its change
 * handler from a context instead, which the list must provide around the table; outside it, the
 * default ignores clicks.
 */
import { createContext, use } from "react";
import type { Canvas } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { type Sort, SortHeaderButton } from "@/client/kit/table/sort-header";
import { CreatedTime } from "@/client/library/table/created-time";
import { CreatorCell } from "@/client/library/table/creator-cell";
import { BranchNameCell } from "./branch-name-cell";
import { PullRequestNumber } from "./pull-request-number";
import { type PullRequestRow, pullRequestOf, pullRequestRowState } from "./pull-request-rows";
import { pullRequestStateLabel } from "./pull-request-state";
import { PullRequestStateIcon } from "./pull-request-state-icon";

interface ListSort {
  readonly sort: Sort;
  readonly onSortChange: (sort: Sort) => void;
}

/** How the list around the columns is sorted. */
export const PullRequestSortContext = createContext<ListSort>({ sort: {}, onSortChange: () => {} });

/** What the list tells of each branch. */
export const PULL_REQUEST_COLUMNS: DataTableColumn<PullRequestRow>[] = [
  {
    id: "title",
    header: () => <SortHeader sortKey="title" title="Title" />,
    cell: ({ row }) => <RunTitle canvas={row.original.canvas} />,
    size: 250,
    minSize: 180,
    enableHiding: false,
    meta: { className: "py-0", loadingShape: "title" },
  },
  {
    id: "repository",
    header: "Repository",
    cell: ({ row }) => row.original.branchState.repo_name,
    size: 160,
    minSize: 100,
  },
  {
    id: "pr_number",
    header: "PR",
    // A branch without a pull request gives undefined here, and the cell stays empty.
    cell: ({ row }) => <PullRequestNumber reference={pullRequestOf(row.original)} />,
    size: 64,
    minSize: 56,
  },
  {
    id: "branch",
    header: "Branch",
    cell: ({ row }) => <BranchNameCell branch={row.original.branchState.branch} />,
    size: 190,
    minSize: 120,
    meta: { className: "py-0" },
  },
  {
    id: "status",
    // The sort key, unlike the column id, ends up as sort_by in the address and the request. The
    // list casts it unchecked, so it must be one of the sort_by values in
    // pullRequestListSearchValues.
    header: () => <SortHeader sortKey="pr_state" title="Status" />,
    cell: ({ row }) => <Status state={pullRequestRowState(row.original)} />,
    size: 104,
    minSize: 80,
  },
  {
    id: "created",
    header: () => <SortHeader sortKey="created_at" title="Created" />,
    // This is the time of the run's canvas, so two branches of one run show the same time.
    cell: ({ row }) => <CreatedTime createdAt={row.original.canvas.created_at} />,
    // Has room for a day of last year with its time.
    size: 148,
    minSize: 100,
  },
  {
    id: "author",
    header: "Author",
    cell: ({ row }) => <CreatorCell creator={row.original.canvas.creator} />,
    size: 60,
    minSize: 48,
    meta: { loadingShape: "face" },
  },
];

function SortHeader(props: { readonly sortKey: string; readonly title: string }) {
  // The context's fields carry the names of the button's props, so renaming one in ListSort breaks
  // this spread.
  return <SortHeaderButton {...props} {...use(PullRequestSortContext)} analyticsPrefix="pr" />;
}

function RunTitle({ canvas: { id, title } }: { readonly canvas: Canvas }) {
  // An empty title falls back too, which ?? would let through.
  const name = title || "Untitled canvas";
  return (
    <AppLink
      unstyled
      to="/m/$canvasId"
      params={{ canvasId: id }}
      data-tab-title={name}
      analyticsId="pull-requests-canvas-link"
      analyticsCategory="pull-requests"
      className="flex h-9 min-w-0 items-center font-medium focus-visible:-outline-offset-2"
    >
      <span className="truncate">{name}</span>
    </AppLink>
  );
}

function Status({ state }: { readonly state: string | undefined }) {
  return (
    <span className="flex items-center gap-1.5">
      <PullRequestStateIcon state={state} />
      {pullRequestStateLabel(state)}
    </span>
  );
}
