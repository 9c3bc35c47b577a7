import type { FolderTreeNode } from "@/client/core/queries/folder-tree";
import { FolderRow } from "./folder-row";
import type { FolderCollapsedStates } from "./use-folder-collapsed-states";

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
    <li>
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
