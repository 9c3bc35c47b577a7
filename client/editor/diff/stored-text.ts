import type { Node, Schema } from "@tiptap/pm/model";
import { yXmlFragmentToProsemirrorJSON } from "@tiptap/y-tiptap";
import { applyUpdate, Doc } from "yjs";

/** Under this name editors find the text in a shared document. */
const TEXT = "default";

/**
 * The text in a stored state of a shared document.
 * @param state As the service sends it, in base64.
 * @throws When it can't be read, or holds what this window doesn't know.
 */
export function readStoredText(schema: Schema, state: string): Node {
  const shared = new Doc();
  applyUpdate(shared, bytesOf(state));
  const text = schema.nodeFromJSON(yXmlFragmentToProsemirrorJSON(shared.getXmlFragment(TEXT)));
  text.check();
  return text;
}

/** A long text has half a million bytes, for which a function call each would be felt. */
function bytesOf(base64: string): Uint8Array {
  const signs = atob(base64);
  const bytes = new Uint8Array(signs.length);
  for (let index = 0; index < signs.length; index++) bytes[index] = signs.charCodeAt(index);
  return bytes;
}
