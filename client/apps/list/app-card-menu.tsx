/*
 * Draws the menu on an app's card: opening the app, pinning it and copying its link. The link can
 * be copied only when the app has an address of its own, and a toast then tells how the copying
 * went. Opening goes through a real link to the app's page, not a click handler.
 */
import type { App } from "@/api/types";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { AppLink } from "@/client/kit/basics/app-link";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";

/** What can be done with an app from its card. */
export function AppCardMenu({ app: { id, name, url } }: { readonly app: App }) {
  const [copy] = useCopyToClipboard();
  // The link comes in as an argument because url may still be missing here. It is checked further
  // down, where the item is drawn, and the item hands on the checked value.
  const copyLink = async (link: string) => {
    // The outcome is awaited, so success is never announced before the text has been copied.
    if (await copy(link)) showSuccessToast("Link copied");
    else showErrorToast("Could not copy link");
  };
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        variant="ghost"
        size="iconXs"
        aria-label={`More actions for ${name}`}
        analyticsId="apps-card-options"
        analyticsCategory="apps"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem
          analyticsId="apps-menu-open"
          analyticsCategory="apps"
          render={
            <AppLink unstyled to="/apps/$appId" params={{ appId: id }} data-tab-title={name}>
              <Icon name="IconArrowUpRight" />
              Open app
            </AppLink>
          }
        />
        <PinMenuItem type="dropdown" itemType="app" itemId={id} analyticsCategory="apps" />
        {url && (
          <DropdownMenuItem
            analyticsId="apps-copy-link"
            analyticsCategory="apps"
            onClick={() => void copyLink(url)}
          >
            <Icon name="IconChainLink4" />
            Copy link
          </DropdownMenuItem>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
