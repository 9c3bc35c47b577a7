/*
 * Picks a row component by the kind of the pinned thing. Each kind works out from the router
 * whether its page is open, then builds its icon, link and menu from its record. All of them go
 * through PinnedItemRow, which adds what pinned rows have in common and renders ItemRow.
 */
import { useLocation, useParams, useSearch } from "@tanstack/react-router";
import type { App, Canvas, Folder, PinnedItem, SavedCanvasListView } from "@/api/types";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { Icon } from "@/client/kit/icons/icon";
import { FolderItemMenuItems } from "@/client/library/folders/menu/folder-item-menu-items";
import { useFolderMenuActions } from "@/client/library/folders/menu/use-folder-menu-actions";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import type { ItemMenuType } from "@/client/library/item-menu/item-menu-item";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";
import { startCanvasRowDrag } from "@/client/library/table/canvas-drag";
import { SavedViewMenuItems } from "@/client/library/views/saved-view-menu-items";
import { savedViewToSearch } from "@/client/library/views/saved-view-search";
import { AttachedAutomationsBadge } from "@/client/things/automation/attached-automations-badge";
import { ItemRow, type ItemRowProps } from "./item-row";

/** One pinned thing, as the row that leads to it. */
export function PinnedItemEntry({ pinnedItem }: { readonly pinnedItem: PinnedItem }) {
  // The service answers the record that belongs to the type.
  switch (pinnedItem.item_type) {
    // The casts check nothing at run time, so item has to be the full record by now.
    // SidebarPinnedSection sees to that by dropping pins whose item is "inaccessible". A new
    // item_type needs a case of its own here.
    case "canvas":
      return <PinnedCanvasRow canvas={pinnedItem.item as Canvas} />;
    case "folder":
      return <PinnedFolderRow folder={pinnedItem.item as Folder} />;
    case "app":
      return <PinnedAppRow app={pinnedItem.item as App} />;
    case "saved_canvas_list_view":
      return <PinnedSavedViewRow view={pinnedItem.item as SavedCanvasListView} />;
  }
}

/**
 * Leaves out what PinnedItemRow fills in itself, and takes the title back as a plain string
 * because it also serves as tooltip and accessible description.
 */
type PinnedRowProps = Omit<
  ItemRowProps,
  "iconTooltip" | "name" | "title" | "linkAnalyticsId" | "menuAnalyticsId" | "analyticsCategory"
> & { readonly title: string };

function PinnedItemRow({ title, ...props }: PinnedRowProps) {
  // The props are spread first, so the values set after them win. The menu's id follows the type:
  // "folder" gives "folder-options". For a canvas that is "canvas-options", the same id as in the
  // recents, and the category tells the two apart.
  return (
    <ItemRow
      {...props}
      iconTooltip={title}
      name={title}
      title={<span className="truncate">{title}</span>}
      linkAnalyticsId="sidebar-pinned-item"
      menuAnalyticsId={`${props.itemType}-options`}
      analyticsCategory="sidebar-pinned"
    />
  );
}

function PinnedCanvasRow({ canvas }: { readonly canvas: Canvas }) {
  // With strict off, the parameters of whichever route is open can be read, as the sidebar isn't
  // tied to one route. Selecting a boolean spares the row a render when the parameters change but
  // the answer doesn't.
  const isActive = useParams({
    strict: false,
    // workflowId counts only where canvasId is missing. With neither, undefined is compared with
    // the id and the row stays unmarked.
    select: ({ canvasId, workflowId }) => (canvasId ?? workflowId) === canvas.id,
  });
  // An empty title gets the fallback too, not just a missing one. Boolean matters in the marker: a
  // bare length of 0 would pass through ItemRow's check and be rendered as the text "0".
  return (
    <PinnedItemRow
      itemType="canvas"
      itemId={canvas.id}
      title={canvas.title || "Untitled canvas"}
      icon={getCanvasIcon(canvas, "sm", isActive).icon}
      isActive={isActive}
      marker={
        Boolean(canvas.attached_agents?.length) && (
          <AttachedAutomationsBadge canvas={canvas} variant="decorative" className="m-0.5" />
        )
      }
      link={
        isAutomationCanvasType(canvas)
          ? { to: "/agents/$agentId", params: { agentId: canvas.id } }
          : { to: "/m/$canvasId", params: { canvasId: canvas.id } }
      }
      menu={(type) => <CanvasItemMenuItems canvas={canvas} type={type} pinActionFirst />}
      onDragStart={(event) => startCanvasRowDrag(event, canvas, [canvas])}
    />
  );
}

function PinnedFolderRow({ folder }: { readonly folder: Folder }) {
  // Where it lies isn't in view here, so it isn't moved from here either.
  const { onMove: _, ...actions } = useFolderMenuActions(folder);
  // The id may stand anywhere in the path, so a page below the folder's own marks the row as well.
  const isActive = useLocation({ select: ({ pathname }) => pathname.includes(folder.id) });
  return (
    <PinnedItemRow
      itemType="folder"
      itemId={folder.id}
      title={folder.name}
      icon={<FolderIcon icon={folder.icon} iconUrl={folder.icon_url} filled={isActive} />}
      isActive={isActive}
      link={{ to: "/folders/$folderId", params: { folderId: folder.id } }}
      menu={(type) => <FolderItemMenuItems {...actions} folder={folder} type={type} pinActionFirst />}
    />
  );
}

/**
 * The one kind whose menu holds nothing but the pin action.
 */
function PinnedAppRow({ app }: { readonly app: App }) {
  // The whole path has to match, unlike for folders: for the app a1, /apps/a1 marks the row and
  // /apps/a1/x doesn't.
  const isActive = useLocation({ select: ({ pathname }) => pathname === `/apps/${app.id}` });
  return (
    <PinnedItemRow
      itemType="app"
      itemId={app.id}
      title={app.name}
      icon={<Icon name="IconWindowCursor" />}
      isActive={isActive}
      link={{ to: "/apps/$appId", params: { appId: app.id } }}
      menu={(type) => <OnlyPin type={type} itemType="app" itemId={app.id} />}
    />
  );
}

function PinnedSavedViewRow({ view }: { readonly view: SavedCanvasListView }) {
  // Matches the list page with or without a slash at the end, but nothing below it, such as
  // /canvases/x.
  const isOnCanvases = useLocation({ select: ({ pathname }) => /^\/canvases\/?$/.test(pathname) });
  const shownViewId = useSearch({
    strict: false,
    // Read from the search of whatever page is open, and undefined where the page has none.
    select: (search) => search.saved_view_id,
  });
  // Saved views share one page, so the path alone can't tell them apart. On the plain list no view
  // id is set and no view is marked.
  const isActive = isOnCanvases && shownViewId === view.id;
  return (
    <PinnedItemRow
      itemType="saved_canvas_list_view"
      itemId={view.id}
      title={view.name}
      icon={<Icon name="IconFlashcards" filled={isActive} />}
      isActive={isActive}
      link={{ to: "/canvases", search: savedViewToSearch(view) }}
      menu={(type) => <SavedViewMenuItems type={type} savedView={view} />}
    />
  );
}

interface OnlyPinProps {
  readonly type: ItemMenuType;
  readonly itemType: PinnedItem["item_type"];
  readonly itemId: string;
}

/**
 * Has the same analytics category as the row it belongs to, so pinning actions from this menu are
 * counted with the other pinned rows.
 */
function OnlyPin(props: OnlyPinProps) {
  return <PinMenuItem {...props} analyticsCategory="sidebar-pinned" />;
}
