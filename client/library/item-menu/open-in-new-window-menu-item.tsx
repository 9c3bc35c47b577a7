/*
 * Adds a menu entry that opens a path in a separate window through the object from useWindowTabs.
 * The click handler discards the promise, so a rejection is caught here and becomes an error
 * toast; otherwise it would go unhandled.
 */
import { useWindowTabs } from "@/client/core/navigation/window-tabs";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { ItemMenuItem, ItemMenuSeparator, type ItemMenuType } from "./item-menu-item";

interface OpenInNewWindowMenuItemProps {
  /** The item's page, such as "/m/memo_1". */
  readonly path: string;
  readonly title: string | null | undefined;
  readonly type: ItemMenuType;
  /**
   * The separator is drawn here and not by the parent menu, so it disappears together with the
   * entry when there are no window tabs.
   */
  readonly hasSeparator?: boolean;
}

/** Gives the item a window of its own. Nothing in a browser, whose links do that. */
export function OpenInNewWindowMenuItem({
  path,
  title,
  type,
  hasSeparator = false,
}: OpenInNewWindowMenuItemProps) {
  const tabs = useWindowTabs();
  if (!tabs) return null;
  return (
    <>
      <ItemMenuItem
        type={type}
        analyticsId="open-in-new-window"
        analyticsCategory={type === "dropdown" ? "item-dropdown" : "item-context-menu"}
        onClick={() =>
          void tabs
            .openInNewWindow(path, title || undefined)
            .catch(() => showErrorToast("The new window could not be opened"))
        }
      >
        <Icon name="IconWindowCursor" />
        Open in new window
      </ItemMenuItem>
      {hasSeparator && <ItemMenuSeparator type={type} />}
    </>
  );
}
