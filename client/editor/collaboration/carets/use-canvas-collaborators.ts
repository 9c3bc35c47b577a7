import { useEffect, useState } from "react";
import { throttle } from "@/client/core/ui/throttle";
import {
  type AwarenessUser,
  listAwarenessUsers,
  type PresentUser,
} from "@/client/editor/collaboration/provider/awareness-state";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";

/** Somebody who has a canvas open, once for each of their windows. */
export type CanvasCollaborator = PresentUser;

interface CanvasOfUser {
  readonly canvasId: string | null | undefined;
  readonly orgId: string | null | undefined;
  readonly userId: string | null | undefined;
}

const UPDATE_MS = 100;
const NOBODY: readonly CanvasCollaborator[] = [];

/** The details of a collaborator that views show. A moved caret draws none of them again. */
const SHOWN: readonly (keyof AwarenessUser)[] = [
  "id",
  "name",
  "color",
  "avatarUrl",
  "email",
  "isRecordingSince",
  "isRecordingWithLanguage",
  "isRunningAgent",
];

/** Who has a canvas open. The same list for as long as nothing shown of them changes. */
export function useCanvasCollaborators(
  { canvasId, orgId, userId }: CanvasOfUser,
  { includeLoggedUser = false }: { readonly includeLoggedUser?: boolean } = {},
): readonly CanvasCollaborator[] {
  const provider = useLiveCanvasProvider(canvasId, orgId);
  const [collaborators, setCollaborators] = useState<readonly CanvasCollaborator[]>([]);

  useEffect(() => {
    if (!provider) return undefined;
    let told: readonly CanvasCollaborator[] | undefined;
    const update = throttle(
      () => {
        const present = listAwarenessUsers(provider.getAwarenessStates())
          .filter(({ id }) => includeLoggedUser || id !== userId)
          .sort((one, other) => one.clientId - other.clientId);
        // Somebody always moves, and React keeps what it is told in vain until the view is drawn again.
        if (told && isSameList(told, present)) return;
        told = present;
        setCollaborators((shown) => (isSameList(shown, present) ? shown : present));
      },
      UPDATE_MS,
      { leading: false },
    );
    update();
    provider.on("awarenessUpdate", update);
    return () => {
      update.cancel();
      provider.off("awarenessUpdate", update);
    };
  }, [provider, userId, includeLoggedUser]);

  return provider ? collaborators : NOBODY;
}

function isSameList(one: readonly CanvasCollaborator[], other: readonly CanvasCollaborator[]): boolean {
  return (
    one.length === other.length &&
    one.every((user, index) => {
      const next = other[index];
      return user.clientId === next?.clientId && SHOWN.every((field) => user[field] === next[field]);
    })
  );
}
