import { Extension, type Extensions, findParentNodeClosestToPos } from "@tiptap/core";
import { TaskList } from "@tiptap/extension-list";
import type { EditorState, Transaction } from "@tiptap/pm/state";
import { taskItem } from "@/shared/document/schema/document-schema";
import { taskOfPoint } from "./task-of-point";

/** A space typed after Tab must not tick somebody's task: the box is worked by pointer or shortcut. */
const quietTaskItem = taskItem.extend({
  addNodeView() {
    const createView = this.parent?.();
    if (!createView) return null;
    return (props) => {
      const view = createView(props);
      const box = view.dom instanceof Element ? view.dom.querySelector("input") : null;
      if (box) box.tabIndex = -1;
      return view;
    };
  },
});

const tickShortcut = Extension.create({
  name: "tickTask",
  // Elsewhere the same keys break the line.
  priority: 101,
  addKeyboardShortcuts() {
    return { "Mod-Enter": () => this.editor.commands.command(({ state, tr }) => tickTask(state, tr)) };
  },
});

/** Lists of tasks, whose boxes can be ticked. */
export const tasks: Extensions = [
  TaskList.configure({ HTMLAttributes: { dir: "auto" } }),
  quietTaskItem,
  tickShortcut,
  taskOfPoint,
];

function tickTask({ selection }: EditorState, transaction: Transaction): boolean {
  const task = findParentNodeClosestToPos(selection.$from, ({ type }) => type.name === taskItem.name);
  if (!task) return false;
  transaction.setNodeAttribute(task.pos, "checked", !task.node.attrs.checked);
  return true;
}
