import type { Editor, Extensions } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { useEditorState } from "@tiptap/react";
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect } from "react";
import type { Canvas, CurrentUser } from "@/api/types";
import {
  type CanvasCollaboration,
  useCanvasCollaboration,
} from "@/client/editor/collaboration/provider/use-collaboration-extensions";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { cn } from "@/client/kit/cn";
import { parseActionItemsMarkdown } from "@/shared/action-items/action-item-markdown";
import type { MarkdownEngine } from "@/shared/document/markdown/engines";
import type { CanvasApi, EditorFeatures } from "./canvas-api";
import { connectToPage, type PasteHandler } from "./editor-host";
import { LastingEditorContent } from "./lasting-editor-content";
import { RefusedChangesNotice, useIsRefused, WaitingForSpaceNotice } from "./refused-changes-notice";
import { TextOnItsWay } from "./text-on-its-way";
import { useCanvasDocument } from "./use-canvas-document";
import { useEditReports } from "./use-edit-reports";
import { useEditorLinkClickHandler } from "./use-editor-link-click-handler";
import { useStartCaret } from "./use-start-caret";

const CARD_REPORT_MS = 250;
const TEXT_REPORT_MS = 2000;

export interface CanvasEditorProps {
  readonly canvas: Canvas;
  readonly canvasApi: CanvasApi;
  readonly extensions: Extensions;
  /** Whose caret the others see. Without one the document isn't shared: it starts on `content`. */
  readonly user: CurrentUser | null;
  readonly content?: string | null | undefined;
  readonly markdownEngine: MarkdownEngine;
  readonly editorFeatures: EditorFeatures;
  readonly isActionItemsEditor?: boolean;
  /** Puts the caret into a document that is empty. */
  readonly autoFocus?: boolean;
  readonly editorClassName?: string | undefined;
  /** Whether an action items editor has anything to show; told by `content` when not given. */
  readonly hasVisibleContent?: boolean | undefined;
  /** A share in the document that the page holds itself. */
  readonly collaborationConfig?: CanvasCollaboration | undefined;
  /** Draws the menus beside the document. */
  readonly editorMenus?: ((editor: Editor) => ReactNode) | undefined;
  readonly onTitleChange?: ((title: string) => void) | undefined;
  readonly onPaste?: PasteHandler | undefined;
  /** Hears that the document holds what this window can't show. It can't be changed here then. */
  readonly onContentError?: ((error: Error) => void) | undefined;
  readonly onSetCurrentEditor?: ((canvasId: string, editor: Editor | null) => void) | undefined;
  /** Hears of the canvas as it was and as the editor shows it by now, a moment after changes. */
  readonly onUpdate?: ((canvas: Canvas, updatedCanvas: Canvas) => void) | undefined;
}

/** A document of a canvas, written in together with everybody else who has it open. */
export function CanvasEditor({
  canvas,
  canvasApi,
  extensions,
  user,
  content,
  markdownEngine,
  editorFeatures: features,
  isActionItemsEditor = false,
  autoFocus = false,
  editorClassName,
  hasVisibleContent = Boolean(content),
  collaborationConfig,
  editorMenus,
  onTitleChange,
  onPaste,
  onContentError,
  onSetCurrentEditor,
  onUpdate,
}: CanvasEditorProps) {
  const ownCollaboration = useCanvasCollaboration({
    canvas,
    user,
    isActionItemsCollaboration: isActionItemsEditor,
    enabled: !collaborationConfig,
  });
  const collaboration = collaborationConfig ?? ownCollaboration;
  const { ready } = useCollaborationReady({
    collabProvider: collaboration.collaborationProvider,
    onTitleChange,
  });
  // A text may be begun before the others' part of it is there. Cards are only changed.
  const isReady = ready || !isActionItemsEditor;
  const isRefused = useIsRefused(collaboration.collaborationProvider);
  const { userCanEditCanvas } = canvasApi.config;

  const editor = useCanvasDocument({
    extensions,
    collaboration,
    content,
    markdownEngine,
    className: `korvel-markdown ${isActionItemsEditor ? "action-items-editor" : "notes-editor"}`,
    label: isActionItemsEditor ? "Proposed change" : "Document",
    canvasApi,
    features,
    mayEdit: userCanEditCanvas && isReady && !isRefused,
    onContentError,
  });

  useStartCaret(editor, { isWanted: autoFocus && ready });

  useLayoutEffect(() => {
    connectToPage(editor, { canvasApi, features, onPaste: isActionItemsEditor ? undefined : onPaste });
  });

  useLayoutEffect(() => {
    const classNames = editorClassName?.split(/\s+/).filter(Boolean) ?? [];
    const { classList } = editor.view.dom;
    classList.add(...classNames);
    return () => classList.remove(...classNames);
  }, [editor, editorClassName]);

  const register = useEffectEvent((current: Editor | null) => onSetCurrentEditor?.(canvas.id, current));
  useEffect(() => {
    register(editor);
    return () => register(null);
  }, [editor]);

  const report = (reported: Canvas, readMarkdown: () => string) => {
    if (!isReady) return;
    const updated: Canvas = isActionItemsEditor
      ? { ...reported, action_items: parseActionItemsMarkdown(readMarkdown()) }
      : {
          ...reported,
          get content() {
            return readMarkdown();
          },
        };
    onUpdate?.(reported, updated);
  };
  useEditReports(editor, onUpdate && report, isActionItemsEditor ? CARD_REPORT_MS : TEXT_REPORT_MS);

  const onLinkClick = useEditorLinkClickHandler();
  const isEmpty = useEditorState({ editor, selector: ({ editor: { state } }) => isEmptyLine(state.doc) });

  return (
    <>
      {isRefused && <RefusedChangesNotice editor={editor} provider={collaboration.collaborationProvider} />}
      {!isActionItemsEditor && <WaitingForSpaceNotice provider={collaboration.collaborationProvider} />}
      <div
        // With a text in it the document would be styled anew, from the first block to the last.
        data-is-known-empty={(ready && isEmpty) || undefined}
        className={cn(
          "relative flex size-full",
          isActionItemsEditor && !hasVisibleContent && "hidden",
          !userCanEditCanvas && "edits-disabled",
        )}
        onClickCapture={onLinkClick}
        onAuxClickCapture={onLinkClick}
      >
        <LastingEditorContent key={editor.instanceId} editor={editor} className="min-w-0 flex-1" />
        {!ready && !isActionItemsEditor && <TextOnItsWay editor={editor} />}
        {editorMenus?.(editor)}
      </div>
    </>
  );
}

function isEmptyLine({ childCount, firstChild }: Node): boolean {
  return childCount === 1 && firstChild?.type.name === "paragraph" && firstChild.childCount === 0;
}
