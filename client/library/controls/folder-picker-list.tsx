/*
 * Shows folders as an indented list of radio buttons with a search field above, and reports the
 * chosen id to its parent, which owns the value. The typed text goes to `useFolderSearch`, which
 * gives back the rows to draw together with the state of the full list and of the search. Loading,
 * failure and an empty result appear inside the same scroll area, so the choice for no folder and
 * the `children` stay reachable meanwhile.
 */
import { type ReactNode, useId, useState } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import { cn } from "@/client/kit/cn";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { RadioGroup, RadioGroupItem } from "@/client/kit/forms/radio-group";
import { Icon } from "@/client/kit/icons/icon";
import { GrowingRows } from "@/client/kit/lists/growing-rows";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ScrollArea } from "@/client/kit/overlays/scroll-area";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { useFolderSearch } from "./use-folder-search";

/**
 * In milliseconds, given to the search field as its debounce time.
 */
const TYPING_REST_MS = 200;
/**
 * Added for each level on top of 8 px: a folder at depth 2 starts at 8 + 2 * 20 = 48 px.
 */
const INDENT_PX = 20;
/** Of the choice for no folder; no folder has it as its id. */
const TOP_LEVEL = "";

interface FolderPickerListProps {
  /** Null stands for the top level or, where that isn't offered, for no choice yet. */
  readonly value: string | null;
  /**
   * Gets null for the top level; the inner value `TOP_LEVEL` never reaches the parent.
   */
  readonly onValueChange: (folderId: string | null) => void;
  /**
   * With "move" the rows report as "move-option" and the field as "move-search".
   */
  readonly analyticsIdPrefix: string;
  readonly analyticsCategory: string;
  /** What lies in an excluded folder is still offered, unless it is named too. */
  readonly excludedFolderIds?: ReadonlySet<string>;
  /**
   * Offered unless this is false. Without that row, a null value leaves no radio button checked.
   */
  readonly includeTopLevel?: boolean;
  /**
   * Text of the row that stands for null, "No folder" by default.
   */
  readonly topLevelLabel?: string;
  /** At the foot of the list, such as a way to make a new folder. */
  readonly children?: ReactNode;
}

/** Chooses one of all folders, in a dialog. */
export function FolderPickerList({
  value,
  onValueChange,
  analyticsIdPrefix,
  analyticsCategory,
  excludedFolderIds,
  includeTopLevel = true,
  topLevelLabel = "No folder",
  children,
}: FolderPickerListProps) {
  // Holds the trimmed text, so typing only spaces counts as no search and sends no search request.
  const [search, setSearch] = useState("");
  // `rows` come flattened, each with its `_depth`. `all` is the query for the full list and drives
  // the loading rows, the error and the retry, while `isSearching` tells only of the search. A
  // failed refetch of the full list shows no error as long as earlier data is there.
  const { rows, all, isSearching } = useFolderSearch(search, excludedFolderIds);
  // Shared by all rows, so the reports don't tell by their id which folder was chosen.
  const analytics = { analyticsId: `${analyticsIdPrefix}-option`, analyticsCategory };

  return (
    <div className="flex min-w-0 flex-col gap-2">
      <ListSearchInput
        className="w-full"
        placeholder={`Search ${entityLabels.folders}...`}
        initialValue={search}
        onSearch={(text) => setSearch(text.trim())}
        isLoading={isSearching}
        debounceTime={TYPING_REST_MS}
        focusOnCmdF={false}
        analyticsId={`${analyticsIdPrefix}-search`}
        analyticsCategory={analyticsCategory}
      />
      <ScrollArea className="h-80 min-h-0 rounded-md border border-border">
        <div className="flex flex-col p-1">
          <RadioGroup
            aria-label="Folder"
            className="flex flex-col gap-0"
            value={value ?? TOP_LEVEL}
            onValueChange={(id) => onValueChange(id === TOP_LEVEL ? null : id)}
          >
            {includeTopLevel && (
              <PickerRow {...analytics} value={TOP_LEVEL} icon={<Icon name="IconHomeOpen" />}>
                {topLevelLabel}
              </PickerRow>
            )}
            <GrowingRows rows={rows} search={search}>
              {({ id, name, icon, icon_url, _depth }) => (
                <PickerRow
                  key={id}
                  {...analytics}
                  value={id}
                  depth={_depth}
                  icon={<FolderIcon icon={icon} iconUrl={icon_url} />}
                >
                  {name || "Untitled folder"}
                </PickerRow>
              )}
            </GrowingRows>
          </RadioGroup>
          {search && rows.length === 0 && !isSearching && (
            <p role="status" className="px-2 py-6 text-center text-muted-foreground text-sm">
              No {entityLabels.folders} match your search
            </p>
          )}
          {all.isPending && <LoadingRows />}
          {all.isError && !all.data && (
            <ErrorState
              error={all.error}
              title="Failed to load folders"
              onRetry={() => void all.refetch()}
              isRetrying={all.isFetching}
              showContactSupport={false}
              analyticsCategory={analyticsCategory}
            />
          )}
          {children}
        </div>
      </ScrollArea>
    </div>
  );
}

/**
 * Whatever isn't taken out by name in `PickerRow` is spread onto the radio button, so a prop added
 * here lands there too unless it is destructured.
 */
interface PickerRowProps {
  readonly value: string;
  /**
   * Levels below the top, 0 when left out, as for the top level row.
   */
  readonly depth?: number;
  readonly icon: ReactNode;
  readonly children: string;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/**
 * One choice, drawn as a label around its radio button, so a click anywhere on the row chooses it.
 * It holds no state: the surrounding `RadioGroup` decides by `value` whether it is checked, and
 * the label's colour follows from that.
 */
function PickerRow({ value, depth = 0, icon, children, ...analytics }: PickerRowProps) {
  // Ties the label to its button. The folder's id wouldn't do, since two pickers on one page would
  // then repeat it.
  const id = useId();
  return (
    <label
      htmlFor={id}
      style={{ paddingInlineStart: 8 + depth * INDENT_PX }}
      className={cn(
        "flex h-8 shrink-0 cursor-pointer items-center gap-2 rounded-md pr-2 text-sm",
        "hover:bg-accent has-data-checked:bg-main-50",
      )}
    >
      <RadioGroupItem {...analytics} id={id} value={value} />
      <span className="flex shrink-0 text-icon-stroke">{icon}</span>
      <span className="min-w-0 truncate">{children}</span>
    </label>
  );
}

/**
 * Placeholders while the full list has no answer yet. The widths also serve as React keys, so they
 * have to differ from each other.
 */
function LoadingRows() {
  return (
    <div role="status" aria-label="Loading folders" className="animate-appear-late">
      {["w-32", "w-44", "w-24", "w-36"].map((width) => (
        <div key={width} className="flex h-8 items-center gap-2 px-2">
          <Skeleton className="size-4 rounded-full" />
          <Skeleton className={cn("h-3", width)} />
        </div>
      ))}
    </div>
  );
}
