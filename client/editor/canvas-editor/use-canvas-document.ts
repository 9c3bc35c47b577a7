import type { Editor, EditorEvents, Extensions } from "@tiptap/core";
import { useEditor } from "@tiptap/react";
import { useContext, useEffect, useState } from "react";
import { type PageView, PageViewContext } from "@/client/core/ui/page-view";
import type { CanvasCollaboration } from "@/client/editor/collaboration/provider/use-collaboration-extensions";
import { getEditorContentOptions } from "@/shared/document/markdown/editor-markdown";
import type { MarkdownEngine } from "@/shared/document/markdown/engines";
import type { CanvasApi, EditorFeatures } from "./canvas-api";
import { connectToPage, hostPaste } from "./editor-host";
import { keepAttributes } from "./known-attributes";

interface Options {
  /** Extensions and content count when the editor is created; later ones are ignored. */
  readonly extensions: Extensions;
  readonly collaboration: CanvasCollaboration;
  readonly content: string | null | undefined;
  readonly markdownEngine: MarkdownEngine;
  readonly className: string;
  /** Names the document to who can't see it. */
  readonly label: string;
  readonly canvasApi: CanvasApi;
  readonly features: EditorFeatures;
  readonly mayEdit: boolean;
  readonly onContentError: ((error: Error) => void) | undefined;
}

const EDITABILITY = "editability";

/** Creates the editor of a document once, and keeps it from changing what it can't show. */
export function useCanvasDocument({ mayEdit, onContentError, ...creation }: Options): Editor {
  const [hasFailed, setHasFailed] = useState(false);
  const isEditable = mayEdit && !hasFailed;
  const [options] = useState(() => creationOptions(creation));

  const giveUp = ({ error, disableCollaboration }: EditorEvents["contentError"]) => {
    // The first text may be refused while the editor is being created: what follows from it must wait until it is.
    queueMicrotask(() => {
      disableCollaboration();
      setHasFailed(true);
      onContentError?.(error);
    });
  };
  const editor = useEditor({ ...options, editable: isEditable, onContentError: giveUp });
  const page = useContext(PageViewContext);
  useEffect(() => outlastTabs(editor, page), [editor, page]);

  useEffect(() => {
    if (editor.options.editable === isEditable) return;
    editor.setEditable(isEditable, false);
    // Views inside the document draw themselves anew for it.
    editor.view.dispatch(editor.state.tr.setMeta(EDITABILITY, isEditable));
  }, [editor, isEditable]);

  return editor;
}

/**
 * An editor ends itself once its view's effects have. While its page waits behind another tab it is told that it has
 * ended already, and so stays as it is.
 */
function outlastTabs(editor: Editor, page: PageView): () => void {
  const hasEnded = () => Reflect.get(Object.getPrototypeOf(editor), "isDestroyed", editor);
  Object.defineProperty(editor, "isDestroyed", {
    configurable: true,
    get: () => !page.isInView() || hasEnded(),
  });
  const callOff = page.onGone(() => editor.destroy());
  return () => {
    if (page.isInView()) callOff();
  };
}

function creationOptions({
  extensions,
  collaboration: { collaborationProvider, collaborationExtensions },
  content,
  markdownEngine,
  className,
  label,
  canvasApi,
  features,
}: Omit<Options, "mayEdit" | "onContentError">): Parameters<typeof useEditor>[0] {
  return {
    // A shared document brings its own text.
    ...(!collaborationProvider && getEditorContentOptions(markdownEngine, content)),
    extensions: [...extensions, hostPaste, ...collaborationExtensions],
    // The binding checks what a shared document brings.
    enableContentCheck: !collaborationProvider,
    immediatelyRender: true,
    shouldRerenderOnTransaction: false,
    editorProps: {
      attributes: {
        class: className,
        "aria-label": label,
        "aria-multiline": "true",
        autocomplete: "off",
        autocorrect: "off",
        autocapitalize: "off",
        spellcheck: "false",
      },
    },
    onBeforeCreate: ({ editor }) => {
      connectToPage(editor, { canvasApi, features });
      keepAttributes(editor);
    },
  };
}
