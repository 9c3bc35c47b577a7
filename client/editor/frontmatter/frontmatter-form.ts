import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";

/** A skill's two fields are written in place; what other documents say about themselves is there to read. */
export type FrontmatterForm = "skill" | "wiki" | "generic";

export function frontmatterForm(editor: Editor, frontmatter: Node): FrontmatterForm {
  const type = getEditorCanvasApi(editor)?.canvas?.canvas_type;
  if (type === "skill" || type === "wiki") return type;
  return frontmatter.attrs.shape === "skill" ? "skill" : "generic";
}

export function frontmatterOf({ firstChild }: Node): Node | undefined {
  return firstChild?.type.name === "frontmatter" ? firstChild : undefined;
}
