import { Extension, InputRule } from "@tiptap/core";
import { Fragment, type Node } from "@tiptap/pm/model";
import { TextSelection, type Transaction } from "@tiptap/pm/state";

const BOX = /^\[([ x]?)\]\s$/i;

/** Makes a task of "- [ ] ": the dash has made a point of the line before its box is typed. */
export const taskOfPoint = Extension.create({
  name: "taskOfPoint",
  addInputRules: () => [
    new InputRule({
      find: BOX,
      handler({ state: { tr }, range: { from, to }, match: [, tick] }) {
        const isMade = makeTask(tr, from, to, tick?.toLowerCase() === "x");
        return isMade ? undefined : null;
      },
    }),
  ],
});

/** Turns the point whose text begins with a box into a task. Those above and below it stay what they are. */
function makeTask(tr: Transaction, from: number, to: number, checked: boolean): boolean {
  const $from = tr.doc.resolve(from);
  const { taskList, taskItem } = tr.doc.type.schema.nodes;
  const depth = $from.depth - 2;
  const isPoint = depth > 0 && $from.node(depth).type.name === "bulletList" && $from.index(depth + 1) === 0;
  if (!isPoint || !taskList || !taskItem) return false;

  tr.delete(from, to);
  const $text = tr.doc.resolve(from);
  const list = $text.node(depth);
  const index = $text.index(depth);
  const points = (items: readonly Node[]) => (items.length > 0 ? [list.copy(Fragment.from(items))] : []);
  const above = points(list.children.slice(0, index));
  const task = taskItem.create({ checked }, list.child(index).content);
  const below = points(list.children.slice(index + 1));
  const start = $text.before(depth);
  tr.replaceWith(start, $text.after(depth), [...above, taskList.create(null, task), ...below]);
  const taskStart = start + Fragment.from(above).size;
  tr.setSelection(TextSelection.create(tr.doc, taskStart + 3));
  return true;
}
