/*
 * Shows a user's email address as a mailto link with a copy button beside it. In the desktop app
 * the link is also wrapped in a context menu that offers copying. The two ways of copying report
 * differently: the button changes its icon, label and tooltip, while the menu item raises a toast.
 */
import { useState } from "react";
import { isDesktopApp } from "@/client/core/device/device";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

const CATEGORY = "user-profile";

/** Somebody's address, to write to and to copy. */
export function ProfileEmailLine({ email }: { readonly email: string }) {
  const [copy, isCopied] = useCopyToClipboard();
  // Holds only what the tooltip itself asks for through hover, focus or a click. The tooltip is
  // open if this or isCopied is true, so the word "Copied" stays up even when the tooltip has
  // asked to close.
  const [isTooltipOpen, setIsTooltipOpen] = useState(false);
  // One text serves as tooltip and as accessible name, so both change together after a copy.
  const label = isCopied ? "Copied" : "Copy to clipboard";
  return (
    <div className="flex min-w-0 items-center gap-1">
      {isDesktopApp() ? <EmailLinkWithMenu email={email} /> : <EmailLink email={email} />}
      {/* A click closes tooltips, but this one has something to tell after it. */}
      <Tooltip content={label} open={isTooltipOpen || isCopied} onOpenChange={setIsTooltipOpen}>
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={label}
          analyticsId="copy-user-profile-email"
          analyticsCategory={CATEGORY}
          onClick={() => void copy(email)}
        >
          <Icon name={isCopied ? "IconCheckmark2" : "IconSquareBehindSquare2"} size={14} />
        </Button>
      </Tooltip>
    </div>
  );
}

function EmailLink({ email }: { readonly email: string }) {
  // Encoding the whole address turns its "@" into "%40" as well, and the replacement puts the
  // first one back: "a?b@c" becomes "a%3Fb%40c" and then "a%3Fb@c". The visible text keeps the
  // address as it was given.
  return (
    <ExternalLink
      // Signs such as "?" would end the address and begin the letter's fields.
      href={`mailto:${encodeURIComponent(email).replace("%40", "@")}`}
      analyticsId="user-profile-email"
      analyticsCategory={CATEGORY}
      className="inline min-w-0 whitespace-normal break-all text-sm"
    >
      {email}
    </ExternalLink>
  );
}

/** Windows of the desktop client have no menu of the browser's own for links. */
function EmailLinkWithMenu({ email }: { readonly email: string }) {
  const [copy] = useCopyToClipboard();
  // The result of copy tells success from failure, so it has to be awaited before a toast is
  // chosen.
  const copyFromMenu = async () => {
    if (await copy(email)) showSuccessToast("Email address copied to clipboard.");
    else showErrorToast("Could not copy email address to clipboard.");
  };
  // The trigger is drawn as a span that may shrink. It takes the link's place as the flex item in
  // the row, so without min-w-0 a long address couldn't become narrower than its content.
  return (
    <ContextMenu>
      <ContextMenuTrigger render={<span className="min-w-0" />}>
        <EmailLink email={email} />
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem
          onSelect={() => void copyFromMenu()}
          analyticsId="copy-user-profile-email"
          analyticsCategory={CATEGORY}
        >
          <Icon name="IconEmail2" />
          Copy email address
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  );
}
