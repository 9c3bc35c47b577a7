import { Extension } from "@tiptap/core";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";

/** Lets go of the carets drawn in an editor when that is gone. */
export function collaborationCursorViewCleanup(provider: KorvelCollaborationProvider, cursorViewId: string) {
  return Extension.create({
    name: "collaborationCursorViewCleanup",
    onDestroy() {
      provider.collaborationCursorsManager.unregisterCursorView(cursorViewId);
    },
  });
}
