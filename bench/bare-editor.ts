import { baseKeymap } from "@tiptap/pm/commands";
import { keymap } from "@tiptap/pm/keymap";
import { EditorState } from "@tiptap/pm/state";
import { EditorView } from "@tiptap/pm/view";
import { interviewNotes } from "@/service/seeds/interview-notes";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { plainParagraphs } from "./plain-paragraphs";

const text = location.pathname === "/paragraphs" ? plainParagraphs() : interviewNotes();

// A long canvas's text in an editor that does nothing but edit: what any editor of this text costs at least.
new EditorView(document.body, {
  state: EditorState.create({
    doc: readDocument("legacy", canvasSchema, text),
    plugins: [keymap(baseKeymap)],
  }),
});
