/*
 * Lists the worktrees a supervisor knows, filtered by the palette's search, and lets somebody open
 * one or stop the highlighted one by keys. The query supplies the list, while cmdk's state
 * supplies the search text and the highlighted id. A stop marks its row, waits for the supervisor,
 * then reads the list again before the mark goes.
 */
import { useQuery } from "@tanstack/react-query";
import { defaultFilter, useCommandState } from "cmdk";
import { useState } from "react";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { showErrorToast, showInfoToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { openWorktree } from "./open-worktree";
import { createSampleSupervisor } from "./sample-supervisor";
import { WorktreeItem } from "./worktree-item";
import { type DevWorktree, SUPERVISOR_START_COMMAND, type WorktreeSupervisor } from "./worktree-supervisor";

/**
 * Made once for the module, so what it has running outlasts a closed palette.
 */
const sampleSupervisor = createSampleSupervisor();

interface WorktreeSwitcherProps {
  readonly closeMenu: () => void;
  readonly supervisor?: WorktreeSupervisor;
}

/** The palette's page of worktrees: opens them and stops those that run. */
export function WorktreeSwitcher({ closeMenu, supervisor = sampleSupervisor }: WorktreeSwitcherProps) {
  // Without retries a supervisor that can't be reached leads to the hint at once. With a stale
  // time of 0 the list is read again whenever the page is mounted.
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: ["web-dev-supervisor", "worktrees"],
    queryFn: supervisor.list,
    retry: false,
    staleTime: 0,
  });
  // A set, since a second worktree can be stopped while the first is still stopping.
  const [stoppingIds, setStoppingIds] = useState<ReadonlySet<string>>(new Set());
  const search = useCommandState((state) => state.search);
  const highlightedId = useCommandState((state) => state.value);

  const worktrees = sortWorktrees(data ?? []);
  // While somebody types, these keys delete the text.
  const stoppable = worktrees.find(
    ({ id, running }) => id === highlightedId && running && search === "" && !stoppingIds.has(id),
  );

  const choose = (worktree: DevWorktree) => {
    closeMenu();
    if (isOfThisTab(worktree)) return;
    // Called without an await before it: the tab has to be opened while the browser still handles
    // the choice.
    openWorktree(supervisor, worktree).catch((error) => {
      showErrorToast(error, `${worktree.label} couldn't be opened.`);
    });
  };

  const stop = async ({ id, label }: DevWorktree) => {
    setStoppingIds((ids) => new Set(ids).add(id));
    try {
      for (const { url, reason } of await supervisor.stop(id)) {
        showInfoToast(`Left ${url} running: ${reason}.`);
      }
    } catch (error) {
      showErrorToast(error, `${label} couldn't be stopped.`);
    }
    // The mark goes after the new list is there; otherwise the row would show "Running" again for
    // a moment. This also runs after a failed stop.
    await refetch();
    setStoppingIds((ids) => new Set([...ids].filter((stopping) => stopping !== id)));
  };

  useKeyboardShortcuts(
    getShortcutBinding("stopWorktree", (event) => {
      // Leaves the event alone when there is nothing to stop, so the keys can still delete text.
      if (!stoppable) return;
      event.preventDefault();
      void stop(stoppable);
    }),
  );

  if (isLoading) {
    return (
      <CommandItem value="Loading worktrees" disabled>
        <Icon name="IconLoader" className="animate-spin" />
        Loading worktrees...
      </CommandItem>
    );
  }
  // Also true when a later read fails, so the hint then replaces a list that was already shown.
  if (isError) {
    return (
      <CommandItem value="Supervisor not running" disabled>
        <Icon name="IconTriangleExclamation" />
        <span>
          The worktree supervisor isn't running. Run{" "}
          <code className="font-mono">{SUPERVISOR_START_COMMAND}</code>.
        </span>
      </CommandItem>
    );
  }
  // Filtering keeps the same objects, which the comparison with stoppable below relies on.
  const found = worktrees.filter((worktree) => isFound(worktree, search));
  if (found.length === 0) return null;
  return (
    <CommandGroup heading="Switch worktree">
      {found.map((worktree) => (
        <WorktreeItem
          key={worktree.id}
          worktree={worktree}
          isOfThisTab={isOfThisTab(worktree)}
          isStopping={stoppingIds.has(worktree.id)}
          canStop={worktree === stoppable}
          onSelect={() => choose(worktree)}
        />
      ))}
    </CommandGroup>
  );
}

/** Those that run come first, otherwise as the supervisor lists them. */
function sortWorktrees(worktrees: readonly DevWorktree[]): DevWorktree[] {
  // Sorts a copy, because the array belongs to the query's cache. Equal items keep their order:
  // calendar (stopped), main and search (running) become main, search, calendar.
  return [...worktrees].sort((one, other) => Number(other.running) - Number(one.running));
}

/**
 * The strings must be equal, so an address has to be a bare origin, without a path or a closing
 * slash.
 */
function isOfThisTab({ address }: DevWorktree): boolean {
  return address === window.location.origin;
}

function isFound({ id, label, branch = "", path }: DevWorktree, search: string): boolean {
  // A search of spaces finds everything here, though it already keeps the stop keys from working.
  return search.trim() === "" || defaultFilter(id, search, [label, branch, path]) > 0;
}
