/*
 * Sets up the canvas editor for ordinary text: it supplies the extensions, the menus and the
 * registration by canvas id, and passes the other props through. An outer component derives a key
 * from the two mention switches, so that changing either mounts the inner one anew. The inner one
 * makes its extensions once per mount and draws the menus when their module has loaded.
 */
import "./document.css";
import "./long-documents.css";
import { useState } from "react";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import type { UploadImage } from "@/client/editor/images/upload-image-file";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { CanvasEditor, type CanvasEditorProps } from "./canvas-editor";
import { currentContentEditors } from "./current-editors";
import type { SuggestionFetcher } from "./server-suggestions";

/**
 * The props left out are either supplied here or stay at the defaults that suit a text.
 */
export interface CanvasContentEditorProps
  extends Omit<
    CanvasEditorProps,
    "extensions" | "editorMenus" | "isActionItemsEditor" | "hasVisibleContent" | "onSetCurrentEditor"
  > {
  /** Begins a comment on the selected text. */
  readonly onComment?: (() => void) | undefined;
  /** Continues the text while somebody pauses in it. */
  readonly suggestionFetcher?: SuggestionFetcher | undefined;
  /** Stores pictures that are dropped or pasted. */
  readonly uploadImage?: UploadImage | undefined;
}

/** The text is there to read and write before its menus are. */
const editorMenus = lateModule(() => import("@/client/editor/menus/editor-menus"));

/** The editor of a canvas's text. */
export function CanvasContentEditor(props: CanvasContentEditorProps) {
  // With user mentions on and audience mentions off the key ends in "true-false". Other switches
  // aren't part of it, so they reach the running editor without replacing it.
  const { canvas_user_mentions, canvas_audience_mentions } = props.editorFeatures;
  return (
    <ContentEditor key={`content-mentions-${canvas_user_mentions}-${canvas_audience_mentions}`} {...props} />
  );
}

function ContentEditor({ onComment, suggestionFetcher, uploadImage, ...props }: CanvasContentEditorProps) {
  const { markdownEngine, canvasApi } = props;
  const menus = useLateModule(editorMenus);
  // The initializer runs once per mount: a different `suggestionFetcher`, `uploadImage` or
  // `markdownEngine` given later doesn't reach the extensions of an editor that is already there.
  const [extensions] = useState(() =>
    createCanvasEditorExtensions({
      markdownEngine,
      disableUndoRedo: true,
      allowTableHeaderCells: true,
      suggestionFetcher,
      uploadImage,
    }),
  );
  return (
    <CanvasEditor
      {...props}
      extensions={extensions}
      editorMenus={
        menus &&
        ((editor) => (
          <menus.EditorMenus
            editor={editor}
            userCanEditCanvas={canvasApi.config.userCanEditCanvas}
            onComment={onComment}
          />
        ))
      }
      onSetCurrentEditor={currentContentEditors.set}
    />
  );
}
