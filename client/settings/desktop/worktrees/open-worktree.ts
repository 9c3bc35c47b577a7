import type { DevWorktree, WorktreeSupervisor } from "./worktree-supervisor";
import { writeWorktreeStartingPage } from "./write-worktree-starting-page";

/** Opens a worktree in a tab of its own. Browsers allow that only while they handle the choice, so the tab waits. */
export async function openWorktree(supervisor: WorktreeSupervisor, worktree: DevWorktree): Promise<void> {
  const tab = window.open("", "_blank");
  if (!tab) throw new Error("The browser has blocked the new tab");
  if (!worktree.running) writeWorktreeStartingPage(tab.document, worktree.label);
  try {
    const address = await supervisor.open(worktree.id);
    tab.opener = null;
    tab.location.replace(address);
  } catch (error) {
    tab.close();
    throw error;
  }
}
