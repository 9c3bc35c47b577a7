import { Extension } from "@tiptap/core";
import { DOMSerializer, type Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import type { SnapshotDiffChange } from "./diff-nodes";

const ADDED = "diff diff-added rounded-xs bg-added text-added-foreground";
const REMOVED = "diff diff-removed rounded-xs bg-removed text-removed-foreground line-through";
/** Parts what was removed from what took its place. */
const WORDS = "px-0.5";
/** Leaves a margin around a picture, in which the colour of the change can be seen. */
const AROUND_PICTURE = "p-1";

interface SnapshotDiffStorage {
  oldSnapshot: Node | null;
  /** The version that the editor shows. */
  newSnapshot: Node | null;
  diffs: readonly SnapshotDiffChange[];
}

declare module "@tiptap/core" {
  interface Storage {
    snapshotDiff: SnapshotDiffStorage;
  }
}

/**
 * Shows in a text what changed since an older version of it. Whoever changes the storage lets it be drawn with the next
 * transaction.
 */
export const snapshotDiff = Extension.create<object, SnapshotDiffStorage>({
  name: "snapshotDiff",
  addStorage: () => ({ oldSnapshot: null, newSnapshot: null, diffs: [] }),
  addProseMirrorPlugins() {
    const { storage } = this;
    const marksIn = (doc: Node) => {
      // So it is in every editor that people write in.
      if (!storage.oldSnapshot || !storage.newSnapshot) return DecorationSet.empty;
      return DecorationSet.create(doc, storage.diffs.map(markOf));
    };
    const key = new PluginKey<DecorationSet>("snapshotDiff");
    return [
      new Plugin<DecorationSet>({
        key,
        state: {
          init: (_, { doc }) => marksIn(doc),
          apply: ({ doc }) => marksIn(doc),
        },
        props: { decorations: (state) => key.getState(state) },
      }),
    ];
  },
});

function markOf({ type, from, to, node, text }: SnapshotDiffChange): Decoration {
  const around = node?.type.name === "image" ? ` ${AROUND_PICTURE}` : "";
  if (type === "removed") {
    // In front of what took its place.
    const draw = () => drawRemoved(node ?? text ?? "", REMOVED + around);
    return Decoration.widget(from, draw, { side: -1, ignoreSelection: true });
  }
  if (node?.isBlock) return Decoration.node(from, to, { class: ADDED + around });
  return Decoration.inline(from, to, { class: `${ADDED} ${WORDS}`, role: "insertion" });
}

function drawRemoved(what: Node | string, classes: string): HTMLElement {
  const drawn =
    typeof what === "string" ? what : DOMSerializer.fromSchema(what.type.schema).serializeNode(what);
  if (drawn instanceof HTMLElement) {
    drawn.classList.add(...classes.split(" "));
    return drawn;
  }
  const words = document.createElement("span");
  words.role = "deletion";
  words.className = `${classes} ${WORDS}`;
  words.append(drawn);
  return words;
}
