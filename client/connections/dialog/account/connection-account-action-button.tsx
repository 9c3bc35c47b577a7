/*
 * Draws one entry of `connectionAccountActions` as a control. Reconnecting becomes a link, since
 * it leaves the client, and the other kinds become buttons that only call `onSelect`.
 */
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { ConnectionAccountAction } from "./connection-account-action";

/** Does one thing with the account behind a connection. */
export function ConnectionAccountActionButton({ action }: { readonly action: ConnectionAccountAction }) {
  const look = { variant: "secondary", size: "sm", analyticsCategory: "settings" } as const;
  const { kind, label, analyticsId, onSelect } = action;
  // Checking the kind first gives access to `href`, `description` and `linkAnalyticsId`, which the
  // other kinds don't have. Here `onSelect` runs alongside the link's own navigation and doesn't
  // replace it.
  if (kind === "reconnect") {
    return (
      <Tooltip content={action.description}>
        <ExternalLink
          {...checkedLink(action.href)}
          {...look}
          analyticsId={action.linkAnalyticsId}
          className="hover:text-warning"
          onClick={onSelect}
        >
          <Icon name="IconTriangleExclamation" className="text-warning" />
          {label}
        </ExternalLink>
      </Tooltip>
    );
  }
  const isDisconnect = kind === "disconnect";
  // Both kinds share the tooltip, but it is switched off for managing calendars, where its text
  // would be untrue.
  return (
    <Tooltip content="Disconnect yourself" disabled={!isDisconnect}>
      <Button
        {...look}
        analyticsId={analyticsId}
        className={isDisconnect ? "hover:text-destructive" : undefined}
        onClick={onSelect}
      >
        {label}
      </Button>
    </Tooltip>
  );
}
