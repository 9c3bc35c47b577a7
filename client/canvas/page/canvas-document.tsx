import { useQuery } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { setCanvasTitle } from "@/client/chat/store/canvas-title";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasTextQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { CanvasContentEditor } from "@/client/editor/canvas-editor/canvas-content-editor";
import { useEditorFeatures, useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import type { PasteHandler } from "@/client/editor/canvas-editor/editor-host";
import { createServerSuggestionFetcher } from "@/client/editor/canvas-editor/server-suggestions";
import { useEditorCanvasApi } from "@/client/editor/canvas-editor/use-editor-canvas-api";
import { uploadDocumentImage } from "@/client/editor/images/stored-image";
import { LateWikiClaimsPanel } from "@/client/library/wiki/claims/late-wiki-claims-panel";
import { tellContentError } from "./tell-content-error";

interface CanvasDocumentProps {
  /** Without its text, which the shared document brings. */
  readonly canvas: Canvas;
  readonly autoFocus?: boolean;
  readonly onPaste?: PasteHandler;
  readonly editorClassName?: string | undefined;
  /** Comments on the selected text, where the viewer may. */
  readonly onComment?: (() => void) | undefined;
}

/** A canvas's text, written together with everybody else who has it open. */
export function CanvasDocument({
  canvas,
  autoFocus = false,
  onPaste,
  editorClassName,
  onComment,
}: CanvasDocumentProps) {
  const { user, isLoading } = useSession();
  const { api, ...canvasApi } = useEditorCanvasApi(canvas);
  // Without a user there is no shared document to bring the text.
  const { data: content } = useQuery({
    ...canvasTextQueryOptions(canvas.id),
    enabled: !user,
    staleTime: JUST_LOADED_MS,
    select: ({ data }) => (user ? undefined : data.content),
  });
  const editorFeatures = useEditorFeatures();
  const markdownEngine = useMarkdownEngine();
  // An editor is made for one person: until it is known who that is, there is none.
  if (isLoading && !user) return null;
  return (
    <CanvasContentEditor
      key={user?.id}
      canvas={canvas}
      canvasApi={{ ...canvasApi, api: { ...api, wikiClaimsPanel: LateWikiClaimsPanel } }}
      user={user}
      content={content}
      editorFeatures={editorFeatures}
      markdownEngine={markdownEngine}
      editorClassName={editorClassName}
      autoFocus={autoFocus}
      onPaste={onPaste}
      onComment={onComment}
      uploadImage={uploadDocumentImage}
      suggestionFetcher={createServerSuggestionFetcher(canvas.id)}
      onTitleChange={(title) => title !== canvas.title && setCanvasTitle(canvas.id, title)}
      onUpdate={readTextAnew}
      onContentError={tellContentError}
    />
  );
}

/** Whoever shows the text elsewhere asks for it again: the answer has more that follows from it than is known here. */
function readTextAnew({ id }: Canvas): void {
  void appQueryClient.invalidateQueries({ queryKey: canvasTextQueryOptions(id).queryKey });
}
