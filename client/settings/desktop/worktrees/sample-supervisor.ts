/*
 * Imitates a worktree supervisor with two fixed samples and a set of running ids. Listing,
 * stopping and opening share that set, so a stop or an opening shows in the next list.
 */
import type { DevWorktree, WorktreeSupervisor } from "./worktree-supervisor";

const START_MS = 2_000;

/** The names under which one development service answers stand for two working copies. */
const SAMPLES = [
  { id: "main", label: "main", branch: "main", path: "~/korvel/main", host: "localhost" },
  {
    id: "quick-ask",
    label: "quick-ask",
    branch: "quick-ask-history",
    path: "~/korvel/quick-ask",
    host: "127.0.0.1",
  },
];

/** Plays a supervisor, in this tab's memory, where a developer has none. */
export function createSampleSupervisor({ protocol, hostname, port } = window.location): WorktreeSupervisor {
  const running = new Set(["main"]);
  const servesThisTab = (id: string) =>
    SAMPLES.some((sample) => sample.id === id && sample.host === hostname);
  // Built anew at each call, so running is current. The host goes into the address and is left out
  // of the result.
  const worktrees = (): DevWorktree[] =>
    SAMPLES.map(({ host, ...worktree }) => ({
      ...worktree,
      running: running.has(worktree.id) || servesThisTab(worktree.id),
      address: `${protocol}//${host}:${port}`,
    }));
  const find = (id: string) => {
    const worktree = worktrees().find((worktree) => worktree.id === id);
    if (!worktree) throw new Error(`There is no worktree "${id}"`);
    return worktree;
  };
  return {
    list: async () => worktrees(),
    stop: async (id) => {
      const { address } = find(id);
      // The tab's own worktree is spared and reported, and the set stays as it was.
      if (servesThisTab(id)) return [{ url: address, reason: "it serves this tab" }];
      running.delete(id);
      return [];
    },
    open: async (id) => {
      const { address, running: isUp } = find(id);
      // Only a stopped worktree costs the wait of 2,000 ms; it counts as running afterwards, not
      // during it.
      if (!isUp) await new Promise((resolve) => setTimeout(resolve, START_MS));
      running.add(id);
      return address;
    },
  };
}
