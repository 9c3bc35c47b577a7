import { defaultFilter, useCommandState } from "cmdk";
import { isDesktopApp } from "@/client/core/device/device";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { env } from "@/shared/env/page-env";

const LABEL = "Switch worktree...";
const KEYWORDS = ["development", "branch"];

interface WorktreeCommandEntryProps {
  /** Opens a page of the palette, with nothing typed. */
  readonly setCommandsPage: (page: "worktrees") => void;
}

/** Leads developers to their worktrees. Only their browsers have tabs that these could open in. */
export function WorktreeCommandEntry({ setCommandsPage }: WorktreeCommandEntryProps) {
  const isFound = useCommandState(
    ({ search }) => !search.trim() || defaultFilter(LABEL, search, KEYWORDS) > 0,
  );
  if (env.PROD || isDesktopApp() || !isFound) return null;
  return (
    <CommandGroup heading="Development">
      <CommandItem value={LABEL} onSelect={() => setCommandsPage("worktrees")}>
        <Icon name="IconFolder2" />
        {LABEL}
      </CommandItem>
    </CommandGroup>
  );
}
