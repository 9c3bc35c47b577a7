/*
 * Sends a skill's fields to the canvas API after a pause in writing and draws the errors that come
 * back. The plugin's view watches the document and makes the requests. An answer travels as
 * metadata of a transaction into the plugin's state, from which the decorations are computed. That
 * transaction leaves the frontmatter node as it was, so it starts no further request.
 */
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import type { FrontmatterError } from "@/api/types";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { frontmatterRecord } from "@/shared/document/markdown/frontmatter-yaml";
import { frontmatterOf } from "./frontmatter-form";

const PAUSE_MS = 500;

const validationKey = new PluginKey<readonly FrontmatterError[]>("frontmatterValidation");

/** Says under a skill's fields what is wrong with them, while they are written. */
export function skillValidation(editor: Editor): Plugin {
  return new Plugin<readonly FrontmatterError[]>({
    key: validationKey,
    state: {
      init: () => [],
      // Errors stay until the next answer replaces them. An empty list counts as an answer too and
      // clears them.
      apply: (transaction, errors) => transaction.getMeta(validationKey) ?? errors,
    },
    props: { decorations: (state) => errorLines(state.doc, validationKey.getState(state) ?? []) },
    view(view) {
      let validated: string | undefined;
      let pause: ReturnType<typeof setTimeout> | undefined;
      // Stands in until the first request, so that stop can abort without asking whether there is
      // one.
      let request = new AbortController();
      const stop = () => {
        clearTimeout(pause);
        request.abort();
      };
      const validate = async (record: Record<string, unknown>) => {
        const validateFields = getEditorCanvasApi(editor)?.api.validateSkillFrontmatter;
        if (!validateFields) return;
        request = new AbortController();
        const { signal } = request;
        const { errors } = await validateFields(record, signal);
        // An answer may still arrive after its request was aborted. It would then belong to older
        // fields, or to a view that is destroyed.
        if (!signal.aborted) view.dispatch(view.state.tr.setMeta(validationKey, errors));
      };
      return {
        update({ state }, before) {
          const frontmatter = frontmatterOf(state.doc);
          if (!frontmatter || frontmatter === before.doc.firstChild) return;
          const record = frontmatterRecord(frontmatter, true);
          const text = JSON.stringify(record);
          // An edit that leaves the record as it was neither asks again nor disturbs the request
          // under way.
          if (text === validated) return;
          validated = text;
          stop();
          // What the service can't say now it says after the next letter.
          pause = setTimeout(() => void validate(record).catch(() => {}), PAUSE_MS);
        },
        destroy: stop,
      };
    },
  });
}

function errorLines(doc: Node, errors: readonly FrontmatterError[]): DecorationSet | null {
  if (errors.length === 0) return null;
  const lines: Decoration[] = [];
  frontmatterOf(doc)?.forEach(({ attrs: { key }, nodeSize }, offset) => {
    for (const { field, message } of errors) {
      if (field !== key) continue;
      const line = () => errorLine(message);
      const options = { side: -1, key: `frontmatter-error-${key}-${message}` };
      // The frontmatter begins at 0, so its content begins at 1. A name field with "review" has
      // size 8 and offset 0, which puts the line at 9, between the two fields. The key lets
      // ProseMirror keep a line that is already drawn.
      lines.push(Decoration.widget(1 + offset + nodeSize, line, options));
    }
  });
  return DecorationSet.create(doc, lines);
}

function errorLine(message: string): HTMLElement {
  const line = document.createElement("div");
  line.className = "frontmatter-error";
  line.contentEditable = "false";
  line.role = "status";
  line.textContent = message;
  return line;
}
