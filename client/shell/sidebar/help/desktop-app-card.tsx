/*
 * Shows a small card with one button that starts the download and another that dismisses the
 * offer. Four things are asked before it appears: whether offers are suppressed, whether the
 * system is a Mac or Windows, whether the card was dismissed, and whether the user already has the
 * client.
 */
import { isMacUserAgent, isWindowsUserAgent } from "@/client/core/device/device";
import { useSession } from "@/client/core/session/session";
import {
  useDesktopAppDownload,
  useDesktopAppPromptDismissal,
  useSuppressDesktopAppOffers,
} from "@/client/core/ui/desktop-offers";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

/** Invites people in a browser to install the desktop client, until they have it or have had enough. */
export function DesktopAppCard() {
  const { user } = useSession();
  const { download } = useDesktopAppDownload();
  const { dismissed, dismiss } = useDesktopAppPromptDismissal();
  const isSuppressed = useSuppressDesktopAppOffers();
  const runsHere = isMacUserAgent() || isWindowsUserAgent();
  // Stands below the hooks, which have to run at every rendering. A session without a user doesn't
  // hide the card, as has_desktop_client is then undefined.
  if (isSuppressed || !runsHere || dismissed || user?.has_desktop_client) return null;
  // The two buttons are siblings because buttons can't be nested, and so a click on Dismiss
  // doesn't start a download as well.
  return (
    <div className="mb-2 flex items-center rounded-md bg-elevation-1 pe-1 shadow-raised">
      <Button
        variant="base"
        size="fitContent"
        className="h-8 min-w-0 flex-1 justify-start gap-2 px-2 text-sm"
        analyticsId="sidebar-download-app"
        analyticsCategory="sidebar"
        onClick={download}
      >
        <LogoMark className="size-4 shrink-0 text-primary" />
        <span className="flex-1 truncate text-start">Try the desktop app</span>
        <Icon name="IconArrowInbox" className="text-icon-stroke" />
      </Button>
      <span className="mx-1 h-3 w-px bg-border-strong" />
      <Button
        variant="ghost"
        size="iconXs"
        className="size-5 text-icon-stroke"
        aria-label="Dismiss"
        analyticsId="dismiss-sidebar-download-app"
        analyticsCategory="sidebar"
        onClick={dismiss}
      >
        <Icon name="IconCrossSmall" size={12} />
      </Button>
    </div>
  );
}
