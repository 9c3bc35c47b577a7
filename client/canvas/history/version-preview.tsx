/*
 * Shows a version in a read-only editor that is built with the same kind of extensions as the
 * canvas editor. One editor serves all selections: a hook fills it with the selected version and
 * marks the differences, and each change of its document renews the overview beside the text.
 * Where nothing is selected, or the version yields no text, a message takes the editor's place.
 */
import "@/client/editor/canvas-editor/document.css";
import "@/client/editor/canvas-editor/long-documents.css";
import { EditorContent, useEditor } from "@tiptap/react";
import { useState } from "react";
import type { Canvas, CanvasHistoryEntry } from "@/api/types";
import { useEditorFeatures, useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { useEditorCanvasApi } from "@/client/editor/canvas-editor/use-editor-canvas-api";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ScrollArea } from "@/client/kit/overlays/scroll-area";
import { textOfVersion } from "./show-version";
import { useVersionDiffPreview } from "./use-version-diff-preview";
import { VersionDiffOverview } from "./version-diff-overview";

interface VersionPreviewProps {
  readonly canvas: Canvas;
  readonly versions: readonly CanvasHistoryEntry[];
  readonly selectedVersion: CanvasHistoryEntry | null;
}

/** The text of the selected version, with what changed in it. */
export function VersionPreview({ canvas, versions, selectedVersion }: VersionPreviewProps) {
  const canvasApi = useEditorCanvasApi(canvas);
  const features = useEditorFeatures();
  const markdownEngine = useMarkdownEngine();
  // Counts the changes of the editor's document; the number itself has no meaning beyond being
  // new.
  const [updates, setUpdates] = useState(0);
  // Made once per mounted preview, so extensions and attributes keep their identity between
  // renders. A later change of markdownEngine therefore doesn't reach them.
  const [options] = useState(() => ({
    extensions: createCanvasEditorExtensions({
      markdownEngine,
      disableUndoRedo: true,
      allowTableHeaderCells: true,
    }),
    editorProps: {
      attributes: {
        class: "korvel-markdown notes-editor version-history-editor",
        "aria-label": "Document",
        autocomplete: "off",
        autocorrect: "off",
        autocapitalize: "off",
      },
    },
  }));
  // With immediatelyRender the editor exists from the first render on, so it is used below without
  // a check for null.
  const editor = useEditor({
    ...options,
    editable: false,
    autofocus: false,
    enableContentCheck: false,
    immediatelyRender: true,
    shouldRerenderOnTransaction: false,
    // The connection is made before the editor is created, and says that the canvas can't be
    // edited, even to somebody who may edit it elsewhere.
    onBeforeCreate: ({ editor: created }) => {
      const config = { ...canvasApi.config, userCanEditCanvas: false };
      connectToPage(created, { canvasApi: { ...canvasApi, config }, features });
    },
    // Transactions don't render this component again, so the count does it; as a key it also
    // mounts the overview anew.
    onUpdate: () => setUpdates((count) => count + 1),
  });
  // Stands before the early returns because hooks have to run in the same order in every render.
  useVersionDiffPreview({ selectedVersion, versions, editor, canvasId: canvas.id });

  if (!selectedVersion) {
    return <EmptyState icon="IconHistory" title="Select a version to preview" className="flex-1" />;
  }
  if (!textOfVersion(editor, selectedVersion)) {
    return (
      <EmptyState
        icon="IconTriangleExclamation"
        title="This version can't be read"
        description="The others are still there."
        className="flex-1"
      />
    );
  }
  return (
    <div className="relative min-h-0 flex-1">
      <ScrollArea className="version-history-scroll-area h-full">
        <div className="edits-disabled posthog-sensitive mx-auto max-w-172 px-5 py-8">
          <EditorContent editor={editor} />
        </div>
      </ScrollArea>
      <VersionDiffOverview key={updates} editorUpdateKey={updates} className="absolute top-0 right-2.5" />
    </div>
  );
}
