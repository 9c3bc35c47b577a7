import { Editor } from "@tiptap/core";
import { prosemirrorToYXmlFragment } from "@tiptap/y-tiptap";
import { Doc } from "yjs";
import { sharedText } from "@/client/editor/collaboration/provider/shared-text";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { interviewNotes } from "@/service/seeds/interview-notes";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";

/** What helps while one writes, and isn't needed to write. */
const HELPERS = new Set([
  "blockHandle",
  "canvasIdLinkify",
  "canvasLinkPreview",
  "entityMentionCommand",
  "findInCanvas",
  "imageContextMenu",
  "imageUpload",
  "inlineSuggestion",
  "markdownClipboard",
  "mentionLinkConverter",
  "resourcePillMenu",
  "selectAllInNode",
]);

// The long canvas's text in an editor of its own, on a page with nothing else; "?plain" leaves the helpers out.
const shared = new Doc();
prosemirrorToYXmlFragment(
  readDocument("legacy", canvasSchema, interviewNotes()),
  shared.getXmlFragment("default"),
);
const extensions = createCanvasEditorExtensions({
  disableUndoRedo: true,
  allowTableHeaderCells: true,
  suggestionFetcher: async () => null,
});
const isPlain = location.search === "?plain";
new Editor({
  element: document.body,
  extensions: [
    ...extensions.filter(({ name }) => !isPlain || !HELPERS.has(name)),
    sharedText.configure({ document: shared }),
  ],
  editorProps: { attributes: { class: "notes-editor" } },
});
