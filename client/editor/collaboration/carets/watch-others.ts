import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";

type Change = Readonly<Record<"added" | "updated" | "removed", readonly number[]>>;

/** Hears when another window comes, moves its caret or leaves; each key press here changes this window's own only. */
export function watchOthers(
  { awareness, document }: KorvelCollaborationProvider,
  hear: () => void,
): () => void {
  const follow = ({ added, updated, removed }: Change) => {
    const isOther = (clientId: number) => clientId !== document.clientID;
    if ([added, updated, removed].some((clients) => clients.some(isOther))) hear();
  };
  awareness?.on("change", follow);
  return () => awareness?.off("change", follow);
}
