/*
 * Chooses how the frontmatter node is drawn, and adds plugins that guard the caret, pasted content
 * and edits and show validation errors. The "skill" form gives ProseMirror an element to write in,
 * while other forms get a FrontmatterPanel. That panel shares the extension's storage, so one that
 * is built anew knows whether the last was open.
 */
import "./frontmatter.css";
import { frontmatter } from "@/shared/document/schema/frontmatter";
import { frontmatterForm } from "./frontmatter-form";
import { frontmatterCursorGuard, frontmatterPaste, frontmatterProtection } from "./frontmatter-guards";
import { FrontmatterPanel } from "./frontmatter-panel";
import { skillValidation } from "./skill-validation";

interface FrontmatterStorage {
  /** Kept while the panel is drawn anew. */
  isPanelOpen: boolean;
}

declare module "@tiptap/core" {
  interface Storage {
    frontmatter: FrontmatterStorage;
  }
}

/** A document's frontmatter: for writing in skills, else behind a line that opens. */
export const frontmatterBlock = frontmatter.extend({
  addStorage: (): FrontmatterStorage => ({ isPanelOpen: false }),
  addNodeView() {
    const { editor, storage } = this;
    return ({ node }) => {
      const form = frontmatterForm(editor, node);
      if (form !== "skill") return new FrontmatterPanel(editor, node, form, storage);
      const dom = document.createElement("div");
      dom.className = "frontmatter-fields";
      dom.dataset.frontmatter = "";
      dom.dataset.shape = form;
      return {
        dom,
        contentDOM: dom,
        // When the form is no longer "skill", this refuses the node. ProseMirror then calls the
        // function above again, which chooses the view anew.
        update: (next) => next.type === node.type && frontmatterForm(editor, next) === form,
      };
    };
  },
  addProseMirrorPlugins() {
    return [
      frontmatterCursorGuard(this.editor),
      frontmatterPaste(),
      frontmatterProtection(),
      skillValidation(this.editor),
    ];
  },
});
