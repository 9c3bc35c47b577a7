import { baseKeymap } from "@tiptap/pm/commands";
import { keymap } from "@tiptap/pm/keymap";
import { EditorState } from "@tiptap/pm/state";
import { EditorView } from "@tiptap/pm/view";
import { readDocument } from "@/client/editor/markdown/engines";
import { canvasSchema } from "@/client/editor/schema/document-schema";
import { interviewNotes } from "@/service/seeds/interview-notes";

// The long canvas's text in an editor that does nothing but edit: what any editor of this text costs at least.
new EditorView(document.body, {
  state: EditorState.create({
    doc: readDocument("legacy", canvasSchema, interviewNotes()),
    plugins: [keymap(baseKeymap)],
  }),
});
