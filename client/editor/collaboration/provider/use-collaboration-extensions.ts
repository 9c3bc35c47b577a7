import type { Extensions } from "@tiptap/core";
import { useMemo } from "react";
import { collaborationCaret } from "@/client/editor/collaboration/carets/collaboration-caret";
import { collaborationCursorViewCleanup } from "@/client/editor/collaboration/carets/cursor-view-cleanup";
import { steadyCaret } from "@/client/editor/collaboration/carets/steady-caret";
import { awarenessUserOf, type CollaboratingUser } from "./awareness-state";
import type { KorvelCollaborationProvider } from "./collaboration-provider";
import { sharedText } from "./shared-text";
import { type CollaborationProviderOptions, useCollaborationProvider } from "./use-collaboration-provider";

interface Options {
  readonly collaborationProvider: KorvelCollaborationProvider | null | undefined;
  readonly user: CollaboratingUser | null | undefined;
  /** Tells the editors of one document in this window apart. */
  readonly cursorViewId?: string;
}

/**
 * The extensions that bind an editor to a shared document. The same list as long as document and person stay the same.
 */
export function useCollaborationExtensions({
  collaborationProvider: provider,
  user,
  cursorViewId = "default",
}: Options): Extensions {
  const { id, full_name, email, profile_picture_url } = user ?? {};
  return useMemo(() => {
    if (!provider || !id) return [];
    const caretUser = awarenessUserOf({ id, full_name, email, profile_picture_url });
    return [
      sharedText.configure({ document: provider.document, provider }),
      steadyCaret.configure({ getSeen: () => provider.seenLetters }),
      collaborationCaret({ provider, user: caretUser, cursorViewId }),
      collaborationCursorViewCleanup(provider, cursorViewId),
    ];
  }, [provider, id, full_name, email, profile_picture_url, cursorViewId]);
}

/** An editor's whole part in a shared document: the provider, and what binds the editor to it. */
export interface CanvasCollaboration {
  readonly collaborationProvider: KorvelCollaborationProvider | null;
  readonly collaborationExtensions: Extensions;
}

export function useCanvasCollaboration(options: CollaborationProviderOptions): CanvasCollaboration {
  const collaborationProvider = useCollaborationProvider(options);
  const { user } = options;
  return {
    collaborationProvider,
    collaborationExtensions: useCollaborationExtensions({ collaborationProvider, user }),
  };
}
