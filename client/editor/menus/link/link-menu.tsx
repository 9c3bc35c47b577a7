/*
 * Floats a panel beside a link that holds the caret, unless its address is empty, a citation or a
 * wiki claim. The panel starts as a preview and swaps to an edit form on request; setting and
 * removing both go through one chain that covers the whole link. FloatingPanel drops its content
 * when hidden, so the next showing starts with the preview again.
 */
import type { Editor } from "@tiptap/core";
import { useEditorState } from "@tiptap/react";
import { useState } from "react";
import { isCitationHref } from "@/client/core/links/citations";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { parseWikiClaimHref } from "@/client/editor/links/wiki-claim-links";
import { FloatingPanel } from "@/client/editor/menus/panel/floating-panel";
import { LinkEditPanel } from "./link-edit-panel";
import { LinkPreviewPanel } from "./link-preview-panel";

/** Shows where the link around the caret leads, to change or remove it. */
export function LinkMenu({ editor }: { readonly editor: Editor }) {
  return (
    <FloatingPanel editor={editor} menuKey="linkMenu" shouldShow={isInOrdinaryLink}>
      <LinkPanel editor={editor} />
    </FloatingPanel>
  );
}

function LinkPanel({ editor }: { readonly editor: Editor }) {
  const url = useEditorState({ editor, selector: (current) => linkAddress(current.editor) });
  const [isEditing, setIsEditing] = useState(false);
  // Widens the selection to the full run of the link, so that a caret or a partial selection still
  // changes all of it.
  const wholeLink = () => editor.chain().focus().extendMarkRange("link");

  if (isEditing) {
    const setLink = (href: string) => {
      // The form gets the false back and stays open, since isEditing is untouched.
      if (!editor.can().setLink({ href })) return false;
      wholeLink().setLink({ href }).run();
      setIsEditing(false);
      return true;
    };
    return <LinkEditPanel initialUrl={url} onSetLink={setLink} />;
  }
  const config = getEditorCanvasApi(editor)?.config;
  return (
    <LinkPreviewPanel
      url={url}
      isDesktopClient={config?.isDesktopClient ?? false}
      webBaseUrl={config?.webBaseUrl ?? ""}
      onEdit={() => setIsEditing(true)}
      onClear={() => wholeLink().unsetLink().run()}
    />
  );
}

function isInOrdinaryLink(editor: Editor): boolean {
  if (!editor.isActive("link")) return false;
  const url = linkAddress(editor);
  // Citations and wiki claims carry the link mark too, so the mark alone doesn't decide.
  return url !== "" && !isCitationHref(url) && !parseWikiClaimHref(url);
}

function linkAddress(editor: Editor): string {
  const { href } = editor.getAttributes("link");
  // Without an active link there is no href, and the empty string then fails the test above.
  return typeof href === "string" ? href : "";
}
