/*
 * Puts a header, a toolbar and a table together as one sample page and lets the viewer switch it
 * between four states. A tab sets the state held in ListPage, and the table derives from that one
 * value: which rows it gets, whether it is loading and what stands in place of rows. The rows are
 * fixed samples, and searching, retrying and sharing are wired to functions that do nothing.
 */
import { type ReactNode, useState } from "react";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { Button } from "@/client/kit/buttons/button";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Icon } from "@/client/kit/icons/icon";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { DataTable } from "@/client/kit/table/data-table";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";

interface Canvas {
  readonly id: string;
  readonly title: string;
  readonly owner: string;
  readonly edited: string;
}

const CANVASES: readonly Canvas[] = [
  { id: "plan", title: "Launch plan", owner: "Ben Okafor", edited: "Dec 30, 2026, 15:20" },
  { id: "beta", title: "Beta invitation list", owner: "Mila Novak", edited: "Dec 30, 2026, 14:48" },
  { id: "rota", title: "Support rota for the first month", owner: "Ana Ruiz", edited: "Dec 30, 2026, 09:15" },
];

/**
 * Cells read row.original, the Canvas itself, so a column id need not match a field name:
 * created_by shows owner, and updated_at shows edited, which is already formatted text.
 */
const COLUMNS: DataTableColumn<Canvas>[] = [
  {
    id: "title",
    header: "Title",
    size: 420,
    meta: { loadingShape: "title" },
    // shrink-0 keeps the icon at full size while the title gives way and is cut with an ellipsis.
    cell: ({ row }) => (
      <span className="flex min-w-0 items-center gap-2 font-medium">
        <Icon name="IconNotepad" className="shrink-0 text-icon-stroke" />
        <span className="truncate">{row.original.title}</span>
      </span>
    ),
  },
  {
    id: "created_by",
    header: "Created by",
    size: 120,
    meta: { loadingShape: "face" },
    cell: ({ row }) => <UserAvatar size="md" fullName={row.original.owner} />,
  },
  { id: "updated_at", header: "Last edited", size: 156, cell: ({ row }) => row.original.edited },
];

/**
 * Because of as const each value stays a literal type. Without it State would widen to string, and
 * a misspelt key in INSTEAD_OF_ROWS would compile.
 */
const STATES = [
  { value: "rows", label: "Rows" },
  { value: "loading", label: "Loading" },
  { value: "empty", label: "Empty" },
  { value: "failed", label: "Failed" },
] as const;

type State = (typeof STATES)[number]["value"];

/**
 * Holds a key only for states that replace the rows. The presence of a key matters in itself:
 * ListPage hides the table header for a state found here, so an entry for loading would also take
 * the header away while loading.
 */
const INSTEAD_OF_ROWS: Readonly<Partial<Record<State, ReactNode>>> = {
  empty: (
    <EmptyState icon="IconNotepad" title="No canvases yet" description="Plans, notes and drafts appear here.">
      <Button size="sm">New canvas</Button>
    </EmptyState>
  ),
  failed: <ErrorState title="Failed to load canvases" onRetry={() => {}} />,
};

/** How the parts of a list make a page, in the states that each list has. */
function ListPage() {
  const [state, setState] = useState<State>("rows");
  // For loading, the table gets no rows, isLoading is true, no empty state is found and the header
  // stays. For failed, it gets no rows either, but isLoading is false, the error is passed and the
  // header is hidden.
  const hasRows = state === "rows";
  // The feedback context is filled with functions that do nothing, so a component inside can ask
  // for the dialog without one being opened.
  return (
    <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
      <FilterTabs
        items={STATES}
        value={state}
        onValueChange={setState}
        analyticsIdPrefix="state"
        aria-label="State"
        className="-ml-2 py-4"
      />
      <SidebarProvider className="h-140 min-h-0 flex-col overflow-hidden rounded-lg shadow-raised">
        <PageHeader>
          <PageHeaderTitle>Canvases</PageHeaderTitle>
          <Button size="xs" className="gap-1">
            <Icon name="IconPlusLarge" size={12} />
            New canvas
          </Button>
        </PageHeader>
        <ListToolbar end={<FilterTriggerButton label="Shared with" />}>
          <ListSearchInput onSearch={() => {}} isLoading={state === "loading"} focusOnCmdF={false} />
          <FilterTriggerButton label="Date" />
        </ListToolbar>
        <div className="min-h-0 flex-1 overflow-y-auto px-4.5">
          <DataTable
            columns={COLUMNS}
            data={hasRows ? CANVASES : []}
            getRowId={({ id }) => id}
            isLoading={state === "loading"}
            emptyState={INSTEAD_OF_ROWS[state]}
            tableHeaderClassName={state in INSTEAD_OF_ROWS ? "hidden" : undefined}
            bulkActions={[{ label: "Share", onClick: () => {} }]}
            enableColumnResizing
          />
        </div>
      </SidebarProvider>
    </FeedbackDialogContext>
  );
}

export default { title: "A page with a list", order: 4, view: ListPage };
