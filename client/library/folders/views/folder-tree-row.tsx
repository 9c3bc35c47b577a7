import { useParams } from "@tanstack/react-router";
import { useState } from "react";
import type { FolderNode } from "@/client/core/queries/folder-tree";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { SidebarMenuSubAction } from "@/client/kit/sidebar/sidebar-actions";
import { SidebarMenuSubButton } from "@/client/kit/sidebar/sidebar-sub-menu";
import { joinDragTargets } from "@/client/library/drags/use-drag-target";
import { startFolderDrag } from "@/client/library/folders/model/folder-drag";
import { useFolderDropTarget } from "@/client/library/folders/model/use-folder-drop-target";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { useCanvasDropTarget } from "@/client/library/table/use-canvas-drop-target";
import { FolderTreeMenuItems } from "./folder-tree-menu-items";
import type { FolderCollapsedStates } from "./use-folder-collapsed-states";

const ANALYTICS_CATEGORY = "sidebar-folders";

interface FolderTreeRowProps {
  readonly folder: FolderNode;
  readonly states: FolderCollapsedStates;
}

/** A link to a folder's page, with its menu, above the folders that lie in it. Draws an `li`. */
export function FolderTreeRow({ folder, states }: FolderTreeRowProps) {
  const { id, name, icon, icon_url, children } = folder;
  const isActive = useParams({ strict: false, select: ({ folderId }) => folderId === id });
  const { isDragOver, dragHandlers } = joinDragTargets(
    useFolderDropTarget(folder),
    useCanvasDropTarget(folder),
  );
  // Up to two hundred rows stand here: a menu is drawn for those that somebody points at.
  const [isInUse, setIsInUse] = useState(false);
  const isOpen = children.length > 0 && !states.isFolderCollapsed(id);
  const label = name || "Untitled folder";
  const face = <FolderIcon icon={icon} iconUrl={icon_url} filled={isActive} />;

  return (
    <li>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the row only moves as a whole; its menu does so, too. */}
      <div
        data-folder-id={id}
        draggable
        onDragStart={(event) => startFolderDrag(event, folder)}
        {...dragHandlers}
        onPointerEnter={() => setIsInUse(true)}
        onFocus={() => setIsInUse(true)}
        className={cn(
          "group/folder relative rounded-md",
          isDragOver && "bg-main-50 ring-2 ring-main-500 ring-inset",
        )}
      >
        <SidebarMenuSubButton
          isActive={isActive}
          action="start"
          className="group-has-focus-visible/folder:pe-8 group-has-data-popup-open/folder:bg-accent group-has-data-popup-open/folder:pe-8 group-hover/folder:bg-accent group-hover/folder:pe-8"
          render={
            <AppLink
              unstyled
              to="/folders/$folderId"
              params={{ folderId: id }}
              data-tab-title={label}
              draggable={false}
              analyticsId="open-folder"
              analyticsCategory={ANALYTICS_CATEGORY}
            />
          }
        >
          <span>{label}</span>
        </SidebarMenuSubButton>
        {children.length === 0 ? (
          <span className="pointer-events-none absolute start-2 top-1.5 flex text-icon-stroke">{face}</span>
        ) : (
          <SidebarMenuSubAction
            position="start"
            aria-label={`Folders in ${label}`}
            aria-expanded={isOpen}
            className="group/toggle focus-visible:-outline-offset-2"
            onClick={() => states.toggleFolderCollapsed(id)}
          >
            <span className="flex group-hover/folder:hidden">{face}</span>
            <Icon
              name="IconChevronBottom"
              size={12}
              className="hidden transition-transform group-hover/folder:block group-aria-[expanded=false]/toggle:-rotate-90"
            />
          </SidebarMenuSubAction>
        )}
        {isInUse && (
          <DropdownMenu>
            <DropdownMenuTrigger
              analyticsId="folder-options"
              analyticsCategory={ANALYTICS_CATEGORY}
              render={
                <Button
                  variant="ghost"
                  size="iconXs"
                  aria-label="More actions"
                  aria-description={label}
                  className="absolute end-0.5 top-0.5 text-icon-stroke opacity-0 focus-visible:-outline-offset-2 group-has-focus-visible/folder:opacity-100 group-hover/folder:opacity-100 data-popup-open:opacity-100"
                />
              }
            >
              <Icon name="IconDotGrid1x3Horizontal" />
            </DropdownMenuTrigger>
            <DropdownMenuContent align="start">
              <FolderTreeMenuItems folder={folder} type="dropdown" />
            </DropdownMenuContent>
          </DropdownMenu>
        )}
      </div>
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
