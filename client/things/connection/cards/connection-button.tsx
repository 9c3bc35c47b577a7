import type { ReactNode } from "react";
import { checkedLink } from "@/client/core/links/checked-link";
import { MIDDLE_BUTTON } from "@/client/core/ui/mouse-buttons";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { getDisabledText } from "@/client/things/connection/connection";

interface ConnectionButtonProps extends Pick<ButtonProps, "variant"> {
  /** Where connecting goes on, outside the client. Without it the press alone does it. */
  readonly href?: string | null | undefined;
  readonly analyticsId: string;
  readonly onConnect?: (() => void) | undefined;
  readonly isLoading?: boolean | undefined;
  readonly children: ReactNode;
}

/** Leads to where a service is connected, and offers the way there once more as long as nothing has come of it. */
export function ConnectionButton({
  href,
  analyticsId,
  onConnect,
  isLoading = false,
  variant = "outline",
  children,
}: ConnectionButtonProps) {
  const look = { variant, size: "sm", analyticsId, analyticsCategory: "settings" } as const;
  if (!href) {
    return (
      <Button {...look} disabled={isLoading} focusableWhenDisabled aria-busy={isLoading} onClick={onConnect}>
        {children}
      </Button>
    );
  }
  return (
    <>
      <ExternalLink
        {...checkedLink(href)}
        {...look}
        aria-busy={isLoading}
        onClick={onConnect}
        // The middle button opens the address too.
        onAuxClick={({ button }) => button === MIDDLE_BUTTON && onConnect?.()}
      >
        {children}
      </ExternalLink>
      {isLoading && <CopyConnectLinkButton href={href} analyticsId={`${analyticsId}-copy-link`} />}
    </>
  );
}

interface CopyConnectLinkButtonProps {
  readonly href: string;
  readonly analyticsId: string;
}

/** For whoever is signed in to the service in another browser. */
function CopyConnectLinkButton({ href, analyticsId }: CopyConnectLinkButtonProps) {
  const [copy, isCopied] = useCopyToClipboard();
  return (
    <Button
      variant="ghost"
      size="sm"
      analyticsId={analyticsId}
      analyticsCategory="settings"
      onClick={async () => {
        if (!(await copy(href))) showErrorToast("Could not copy the link.");
      }}
    >
      {isCopied ? "Copied" : "Copy link"}
    </Button>
  );
}

interface DisabledConnectionButtonProps {
  readonly reason?: string | null | undefined;
  readonly children?: ReactNode;
}

/** Stands where a connection can't be made or changed, and says why. */
export function DisabledConnectionButton({ reason, children = "Disabled" }: DisabledConnectionButtonProps) {
  return (
    <DisabledReason reason={getDisabledText({ disabled_reason: reason })}>
      <Button variant="outline" size="sm" disabled analyticsCategory="settings">
        <Icon name="IconLock" />
        {children}
      </Button>
    </DisabledReason>
  );
}
