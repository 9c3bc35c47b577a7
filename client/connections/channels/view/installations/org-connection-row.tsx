/*
 * Draws one connection as a list row: an icon, a name, an optional badge, a line about when and by
 * whom it was added, and whatever control the caller passes in. The connection is first turned
 * into display values, and the row renders nothing when there are none. The icon keeps a small
 * state of its own, so a picture that fails to load gives way to the logo beneath it.
 */
import { type ReactNode, useState } from "react";
import type { OrgConnection } from "@/api/types";
import { ORG_CHANNELS } from "@/client/connections/channels/catalogue/org-channels";
import { DetailListRow } from "@/client/connections/detail-page/detail-section";
import { formatDateParts } from "@/client/core/format/format-dates";
import { checkedLink } from "@/client/core/links/checked-link";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Badge } from "@/client/kit/basics/badge";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { orgConnectionDisplay } from "./org-connection-display";

interface OrgConnectionRowProps {
  readonly connection: OrgConnection;
  readonly badge?: string | undefined;
  /**
   * Fills the trailing slot of the row; the row itself adds no buttons or menus.
   */
  readonly action: ReactNode;
}

/** What an organisation has connected: its name over there, and since when it is connected. */
export function OrgConnectionRow({ connection, badge, action }: OrgConnectionRowProps) {
  const uses24HourClock = useUses24HourClock();
  const display = orgConnectionDisplay(connection);
  // The hook stands above this return, so hooks run in the same order whether or not the
  // connection can be displayed.
  if (!display) return null;
  const { name, url, linkAnalyticsId, iconUrl } = display;
  // Without a url, or when the checked result has no href, the name is drawn as plain text instead
  // of a link.
  const link = url ? checkedLink(url) : null;
  return (
    // Several rows have controls of the same names.
    <fieldset aria-label={name} className="min-w-0">
      <DetailListRow
        icon={<OrgConnectionIcon type={connection.data.type} url={iconUrl} />}
        title={
          <span className="flex min-w-0 items-center gap-1.5">
            {link?.href ? (
              <ExternalLink
                {...link}
                unstyled
                analyticsId={linkAnalyticsId}
                analyticsCategory="settings"
                className="flex min-w-0 items-center gap-0.5 rounded-sm hover:underline"
              >
                <span className="truncate">{name}</span>
                <Icon name="IconArrowUpRight" size={12} className="shrink-0 text-muted-foreground" />
              </ExternalLink>
            ) : (
              <span className="truncate">{name}</span>
            )}
            {badge && (
              <Badge variant="ghost" size="sm">
                {badge}
              </Badge>
            )}
          </span>
        }
        detail={addedText(connection, uses24HourClock)}
        trailing={action}
      />
    </fieldset>
  );
}

/**
 * Builds the line from what is known: null without created_at, "Added" plus the time without a
 * creator, and otherwise also "by" with the full name and the email in brackets, or the email
 * alone when the name is missing or empty.
 */
function addedText({ created_at, creator }: OrgConnection, uses24HourClock: boolean): string | null {
  if (!created_at) return null;
  const time = `Added ${formatDateParts(created_at, uses24HourClock).timeText}`;
  if (!creator) return time;
  const { full_name, email } = creator;
  return `${time} by ${full_name ? `${full_name} (${email})` : email}`;
}

interface OrgConnectionIconProps {
  readonly type: OrgConnection["data"]["type"];
  readonly url: string | null | undefined;
}

/** The picture that people gave their workspace. The service's logo stands behind it for the time without one. */
function OrgConnectionIcon({ type, url }: OrgConnectionIconProps) {
  // Remembers which url failed instead of a plain flag. When the connection gets a new picture,
  // the urls differ and the new one is tried without any reset.
  const [failedUrl, setFailedUrl] = useState<string | null>(null);
  // A type that matches no provider in the catalogue leaves Logo undefined, and the generic app
  // icon is drawn.
  const Logo = ORG_CHANNELS.find(({ provider }) => provider === type)?.Logo;
  return (
    <span className="relative flex size-full items-center justify-center">
      {Logo ? <Logo className="size-4.5" /> : <Icon name="IconAppstore" />}
      {url && url !== failedUrl && (
        <img
          src={url}
          alt=""
          draggable={false}
          className="absolute inset-0 size-full object-cover"
          onError={() => setFailedUrl(url)}
        />
      )}
    </span>
  );
}
