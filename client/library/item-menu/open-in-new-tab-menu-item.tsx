import { useWindowTabs } from "@/client/core/navigation/window-tabs";
import { Icon } from "@/client/kit/icons/icon";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface OpenInNewTabMenuItemProps {
  /** The item's page, such as "/m/memo_1". */
  readonly path: string;
  readonly title: string | null | undefined;
  readonly type: ItemMenuType;
}

/** Opens the item behind the tab in view. Nothing in a browser, whose links do that. */
export function OpenInNewTabMenuItem({ path, title, type }: OpenInNewTabMenuItemProps) {
  const tabs = useWindowTabs();
  if (!tabs) return null;
  return (
    <ItemMenuItem
      type={type}
      analyticsId="open-in-new-tab"
      analyticsCategory={type === "dropdown" ? "item-dropdown" : "item-context-menu"}
      onClick={() => tabs.openInBackground(path, title || undefined)}
    >
      <Icon name="IconSquareArrowTopRight" />
      Open in new tab
    </ItemMenuItem>
  );
}
