import type { FolderTreeNode } from "@/client/core/queries/folder-tree";
import { FolderRow } from "./folder-row";
import type { FolderCollapsedStates } from "./use-folder-collapsed-states";

const ROW_HEIGHT_PX = 28;
const GAP_PX = 1;

interface FolderTreeRowProps {
  readonly folder: FolderTreeNode;
  readonly states: FolderCollapsedStates;
}

/** A folder above the folders that lie in it. Draws an `li`. */
export function FolderTreeRow({ folder, states }: FolderTreeRowProps) {
  const { children, ...record } = folder;
  const hasChildren = children.length > 0;
  const isOpen = hasChildren && !states.isFolderCollapsed(folder.id);
  return (
    <li
      // Folders out of view aren't painted: with every key that somebody presses the browser goes through all that are.
      className="[content-visibility:auto]"
      style={{ containIntrinsicHeight: countRows(folder, states) * (ROW_HEIGHT_PX + GAP_PX) - GAP_PX }}
    >
      <FolderRow
        folder={record}
        isExpanded={hasChildren ? isOpen : undefined}
        onToggle={states.toggleFolderCollapsed}
      />
      {isOpen && (
        <ul className="flex min-w-0 flex-col gap-px ps-3 pt-px">
          {children.map((child) => (
            <FolderTreeRow key={child.id} folder={child} states={states} />
          ))}
        </ul>
      )}
    </li>
  );
}

/** The folder's own row and those that show below it. */
function countRows(folder: FolderTreeNode, states: FolderCollapsedStates): number {
  if (states.isFolderCollapsed(folder.id)) return 1;
  return folder.children.reduce((count, child) => count + countRows(child, states), 1);
}
