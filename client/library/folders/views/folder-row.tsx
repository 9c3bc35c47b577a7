/*
 * Draws one folder of the sidebar's tree as a link with an icon, an optional toggle for its
 * subfolders and a menu. The row is both a drag source and a drop target: two hooks, one for
 * folders and one for canvases, are joined into one set of handlers. Whether it is expanded is
 * decided outside and comes in as a prop, while the row itself just remembers whether it was ever
 * pointed at or focused. A comparison by field keeps unchanged rows from being drawn again when
 * the tree is rebuilt.
 */
import { useParams } from "@tanstack/react-router";
import { memo, useState } from "react";
import type { Folder } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { ROW_OF_STOPS } from "@/client/kit/sidebar/move-in-row";
import { SidebarMenuSubAction } from "@/client/kit/sidebar/sidebar-actions";
import { SidebarMenuSubButton } from "@/client/kit/sidebar/sidebar-sub-menu";
import { joinDragTargets } from "@/client/library/drags/use-drag-target";
import { startFolderDrag } from "@/client/library/folders/model/folder-drag";
import { useFolderDropTarget } from "@/client/library/folders/model/use-folder-drop-target";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { useCanvasDropTarget } from "@/client/library/table/use-canvas-drop-target";
import { FolderTreeMenuItems } from "./folder-tree-menu-items";

const ANALYTICS_CATEGORY = "sidebar-folders";

// Pointed at, reached by keyboard or with its menu open, a row makes room for the menu's button.
const ROW_WITH_MENU = [
  "group-hover/folder:bg-accent group-hover/folder:pe-8 group-has-focus-visible/folder:pe-8",
  "group-has-data-popup-open/folder:bg-accent group-has-data-popup-open/folder:pe-8",
].join(" ");
/**
 * Hidden by opacity and not by display, so the button keeps its place and can still take focus;
 * focus then makes it visible. It also stays visible while its menu is open, even when the pointer
 * has left the row.
 */
const MENU_BUTTON = [
  "absolute end-0.5 top-0.5 text-icon-stroke opacity-0 focus-visible:-outline-offset-2",
  "group-hover/folder:opacity-100 group-has-focus-visible/folder:opacity-100 data-popup-open:opacity-100",
].join(" ");

interface FolderRowProps {
  readonly folder: Folder;
  /** Missing where nothing lies in the folder. */
  readonly isExpanded: boolean | undefined;
  /**
   * Has to be the same function from one render to the next. A new one each time would fail the
   * comparison in isSameRow and draw all rows again. That is why it takes the folder's id instead
   * of being bound to one folder.
   */
  readonly onToggle: (folderId: string) => void;
}

/** A link to a folder's page, with its menu. It is dragged into other folders, and takes what is dropped on it. */
export const FolderRow = memo(Row, isSameRow);

function Row({ folder, isExpanded, onToggle }: FolderRowProps) {
  const { id, name, icon, icon_url } = folder;
  // Selecting a boolean and not the id means that going from one folder to another redraws the two
  // rows concerned, not the whole tree. `strict: false` lets the row stand on pages whose route
  // has no folderId; there it is false.
  const isActive = useParams({ strict: false, select: ({ folderId }) => folderId === id });
  // Both hooks offer handlers for the same drag events, and an element takes one handler for each.
  // Joined, the row answers to folders as well as canvases and has a single isDragOver.
  const { isDragOver, dragHandlers } = joinDragTargets(
    useFolderDropTarget(folder),
    useCanvasDropTarget(folder),
  );
  // Up to two hundred rows stand here: a menu is drawn for those that somebody points at.
  const [isInUse, setIsInUse] = useState(false);
  // An empty name falls back, too. The label also goes into the tab title, the toggle's name and
  // the menu's description.
  const label = name || "Untitled folder";
  // Filled for the folder whose page is open. It is placed in one of two spots: as a plain picture
  // where there is nothing to expand, or in the toggle, where a chevron replaces it while the row
  // is hovered.
  const face = <FolderIcon icon={icon} iconUrl={icon_url} filled={isActive} />;

  // The link is not draggable itself, since the browser would otherwise drag its address instead
  // of starting the row's own drag. The plain icon lets pointer events through to the link beneath
  // it. Once set, isInUse stays true, so the menu isn't taken away when the pointer leaves, which
  // would close it while in use.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row is only dragged; its menu moves a folder, too.
    <div
      {...ROW_OF_STOPS}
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
        className={ROW_WITH_MENU}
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
      {isExpanded === undefined ? (
        <span className="pointer-events-none absolute start-2 top-1.5 flex text-icon-stroke">{face}</span>
      ) : (
        <SidebarMenuSubAction
          position="start"
          aria-label={`Folders in ${label}`}
          aria-expanded={isExpanded}
          className="group/toggle focus-visible:-outline-offset-2"
          onClick={() => onToggle(id)}
        >
          <span className="flex group-hover/folder:hidden">{face}</span>
          <Icon
            name="IconChevronBottom"
            size={12}
            className="hidden transition-transform group-hover/folder:block group-aria-[expanded=false]/toggle:-rotate-90"
          />
        </SidebarMenuSubAction>
      )}
      {isInUse && <RowMenu folder={folder} label={label} />}
    </div>
  );
}

/**
 * Mounted by Row on first use. Its button has the same name in each row, so the description tells
 * which folder it belongs to.
 */
function RowMenu({ folder, label }: { readonly folder: Folder; readonly label: string }) {
  // tabIndex -1 keeps the button out of the Tab order, so that Tab doesn't stop at one more button
  // for each row.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId="folder-options"
        analyticsCategory={ANALYTICS_CATEGORY}
        render={
          <Button
            variant="ghost"
            size="iconXs"
            tabIndex={-1}
            aria-label="More actions"
            aria-description={label}
            className={MENU_BUTTON}
          />
        }
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <FolderTreeMenuItems folder={folder} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/** The tree is built anew with every change of one folder, and its records with it. */
function isSameRow(last: FolderRowProps, next: FolderRowProps): boolean {
  // Keys of both records, so that a field found in just one of them counts. If `last` has no
  // icon_url and `next` has one, undefined is compared with the address and the row is drawn
  // again. Values are compared by identity: a rebuilt permissions array counts as a change even
  // with equal content, and a record changed in place would go unnoticed.
  const names = Object.keys({ ...last.folder, ...next.folder }) as (keyof Folder)[];
  return (
    last.isExpanded === next.isExpanded &&
    last.onToggle === next.onToggle &&
    names.every((name) => last.folder[name] === next.folder[name])
  );
}
