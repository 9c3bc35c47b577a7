import type { Editor } from "@tiptap/core";
import { type SyncPluginState, ySyncPluginKey } from "@tiptap/y-tiptap";
import { type Doc, getItem, type ID, type Item, XmlElement } from "yjs";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";

interface RecordChange {
  /** The id that the shared document gave the record which the change made. */
  readonly id: ID;
  readonly parent: Item["parent"];
  readonly redo: () => void;
}

const MOST_CHANGES = 50;

const changesOf = new WeakMap<Editor, readonly RecordChange[]>();

/**
 * Documents share what a page records about itself as one value. Of two that are written apart only one stays: this
 * window then does its change once more, in the record that stayed. Called right after the change.
 */
export function keepRecordChange(editor: Editor, redo: () => void): void {
  const item = sharedRecord(editor)?.item;
  if (!item) return;
  const known = changesOf.get(editor);
  if (!known) {
    editor.on("transaction", ({ transaction }) => {
      if (isFromSharedDocument(transaction)) redoLostChanges(editor);
    });
  }
  const { id, parent } = item;
  changesOf.set(editor, [...(known ?? []), { id, parent, redo }].slice(-MOST_CHANGES));
}

function redoLostChanges(editor: Editor): void {
  const changes = changesOf.get(editor) ?? [];
  const record = sharedRecord(editor);
  if (changes.length === 0 || !record) return;
  // Whoever put another text in place of the whole one meant to.
  const current = changes.filter(({ parent }) => parent === record.item.parent);
  const kept = current.filter(({ id }) => knows(record.doc, record.item, id));
  changesOf.set(editor, kept);
  const lost = current.filter((change) => !kept.includes(change));
  // What is written while others' changes come in isn't shared.
  queueMicrotask(() => {
    for (const { redo } of lost) if (!editor.isDestroyed) redo();
  });
}

function sharedRecord(editor: Editor): { readonly doc: Doc; readonly item: Item } | undefined {
  const shared: SyncPluginState | undefined = ySyncPluginKey.getState(editor.state);
  const element = shared?.type.get(0);
  const item = element instanceof XmlElement ? element._map.get("hiddenFields") : undefined;
  return shared && item && { doc: shared.doc, item };
}

/** Whether somebody wrote a record on top of another one, and not beside it. */
function knows({ store }: Doc, item: Item, { client, clock }: ID): boolean {
  for (let id: ID | null = item.id; id; id = getItem(store, id).origin) {
    if (id.client === client && id.clock >= clock) return true;
  }
  return false;
}
