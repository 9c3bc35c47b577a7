import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { ContentItemMenu } from "@/client/editor/blocks/handle/content-item-menu";
import { RemoteSelectionAvatars } from "@/client/editor/collaboration/carets/remote-selection-avatars";
import { loadFurtherIcons } from "@/client/kit/icons/drawings";
import { LinkMenu } from "./link/link-menu";
import { TableColumnMenu, TableRowMenu } from "./table/table-menus";
import { TextMenu } from "./text/text-menu";

export interface EditorMenusProps {
  readonly editor: Editor;
  readonly userCanEditCanvas: boolean;
  /** Begins a comment on the selected text. */
  readonly onComment?: (() => void) | undefined;
}

/** All that floats beside a document for those who may change it. */
export function EditorMenus({ editor, userCanEditCanvas, onComment }: EditorMenusProps) {
  // The menus open often, and complete from the first time.
  useEffect(() => {
    if (userCanEditCanvas) void loadFurtherIcons();
  }, [userCanEditCanvas]);
  if (!userCanEditCanvas) return null;
  return (
    <>
      <LinkMenu editor={editor} />
      <TextMenu editor={editor} onComment={onComment} />
      <TableRowMenu editor={editor} />
      <TableColumnMenu editor={editor} />
      <ContentItemMenu editor={editor} />
      <RemoteSelectionAvatars editor={editor} />
    </>
  );
}
