/*
 * Gives a paste handler that takes the place of the browser's own. It sorts the clipboard's
 * content by kind: files and large texts go to the owner's callbacks, while a plain text is first
 * tried as a page link and then as text with chips. After each change to the element `report` is
 * called, so that the owner's value keeps up.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { ClipboardEvent, RefObject } from "react";
import { parseResourceLink, type ResourceLink } from "@/client/core/links/resource-links";
import { env } from "@/shared/env/page-env";
import { insertNodesAtSelection } from "./caret";
import { createResourceChip, fillResourceChip } from "./chips";
import { composerNodes, insertComposerText } from "./composer-content";
import { readPastedContent } from "./pasted-content";
import { resolveResourceChipLabel } from "./resource-chip-label";

interface PasteOptions {
  readonly editorRef: RefObject<HTMLDivElement | null>;
  /** Tells the owner what stands in the element now. */
  readonly report: () => void;
  readonly onFileUpload: ((files: readonly File[]) => void) | undefined;
  readonly onLargeTextPaste: ((text: string) => void) | undefined;
}

export function usePaste({ editorRef, report, onFileUpload, onLargeTextPaste }: PasteOptions) {
  const queryClient = useQueryClient();

  const insertResource = async (editor: HTMLElement, resource: ResourceLink) => {
    const chip = createResourceChip(resource);
    insertNodesAtSelection(editor, [chip, document.createTextNode(" ")]);
    // The owner hears of the link at once, without waiting for its title; a second report follows
    // when the label is filled in.
    report();
    try {
      const labelled = await resolveResourceChipLabel(queryClient, resource);
      // There is no label for a wiki link, and the chip may have left the document while the title
      // was being read.
      if (!labelled || !chip.isConnected) return;
      fillResourceChip(chip, labelled);
      report();
    } catch {
      // The page can't be read: the link keeps the name of its kind.
    }
  };

  const insertPlainText = (editor: HTMLElement, text: string) => {
    const resource = parseResourceLink(text, env.KORVEL_WEB_BASE_URL);
    if (resource) {
      void insertResource(editor, resource);
      return;
    }
    const nodes = composerNodes(text);
    if (nodes.some((node) => node instanceof Element)) insertNodesAtSelection(editor, nodes);
    else insertComposerText(editor, text);
    report();
  };

  return (event: ClipboardEvent<HTMLElement>) => {
    // Comes before all checks, so the browser inserts nothing of its own even when there is no
    // usable content.
    event.preventDefault();
    const editor = editorRef.current;
    const content = readPastedContent(event.clipboardData);
    if (!editor || !content) return;
    if (content.kind === "files") {
      onFileUpload?.(content.files);
    } else if (content.kind === "large-text" && onLargeTextPaste) {
      onLargeTextPaste(content.text);
    } else if (content.kind === "text" && content.isPlain) {
      insertPlainText(editor, content.text);
    } else {
      // A large text lands here when the owner gave no `onLargeTextPaste`, as does a text that
      // isn't plain. Neither is tried as a page link.
      insertComposerText(editor, content.text);
      report();
    }
  };
}
