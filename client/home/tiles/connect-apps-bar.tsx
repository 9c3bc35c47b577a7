/*
 * Draws a strip with the logos of tools to connect, which links to the account's connections and
 * can be dismissed. The outer component only reads the stored dismissal; the inner one, with the
 * hooks for features and connections, is mounted just while the strip is wanted. A fixed row of
 * tools comes first, followed by a few well-known ones picked from the loaded connections.
 */
import type { Connection } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { AppLink } from "@/client/kit/basics/app-link";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { ResourceSourceIcon } from "@/client/kit/icons/resource-source-icon";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { useAllConnections } from "@/client/things/connection/use-connection-lists";

/** Tools that many people know. Those that the service offers among them follow the ones that are always shown. */
const POPULAR = [
  "cursor",
  "vercel",
  "asana",
  "intercom",
  "google drive",
  "gmail",
  "deepwiki",
  "ramp",
  "stripe",
];
/**
 * Limits only the logos taken from the connections. With both optional tools switched on, the
 * strip shows at most 5 + 4 = 9.
 */
const MAX_POPULAR = 4;

/** Hangs below the composer and invites to connect the tools that people know, until somebody has had enough of it. */
export function ConnectAppsBar() {
  const [isDismissed, setIsDismissed] = useStorageState({
    key: "connect-apps-upsell-bar-dismissed",
    defaultValue: false,
  });
  // Dismissing sets the stored flag, which renders this again and takes the strip away.
  return isDismissed ? null : <Bar onDismiss={() => setIsDismissed(true)} />;
}

function Bar({ onDismiss }: { readonly onDismiss: () => void }) {
  const { features } = useFeaturesConfig();
  const { userConnections, isLoading } = useAllConnections();
  // Nothing is drawn until the connections are known, so the strip appears with all its logos at
  // once.
  if (isLoading) return null;
  // A feature that is off leaves a value that isn't a string, which the filter drops. The order
  // here is the order on the page.
  const tools = [
    "slack",
    "linear",
    "github",
    features.connect_google_tasks && "google_tasks",
    features.connect_discord && "discord",
  ].filter((tool) => typeof tool === "string");
  return (
    <div className="mx-3 flex min-h-9 items-center rounded-b-xl bg-muted pr-2 text-sm">
      <AppLink
        unstyled
        to="/settings/account/connections"
        analyticsId="connect-apps-upsell-bar"
        analyticsCategory="canvas-chat"
        className="flex min-w-0 flex-1 items-center gap-3 self-stretch rounded-bl-xl px-3 py-2 text-secondary-foreground transition-colors hover:text-foreground"
      >
        <span className="min-w-0 flex-1 sm:truncate">
          Get the most out of Korvel by connecting your tools
        </span>
        <span className="flex shrink-0 items-center gap-2.5 max-sm:hidden">
          {tools.map((tool) => (
            <ResourceSourceIcon key={tool} source={tool} />
          ))}
          {userConnections
            .filter(isPopular)
            .slice(0, MAX_POPULAR)
            .map((connection) => (
              <ConnectionLogo key={connection.name} connection={connection} className="size-3.5" />
            ))}
        </span>
      </AppLink>
      <IconButton
        label="Dismiss"
        size="iconXs"
        analyticsId="connect-apps-upsell-bar-close"
        analyticsCategory="canvas-chat"
        onClick={onDismiss}
      >
        <Icon name="IconCrossSmall" className="text-icon-stroke" />
      </IconButton>
    </div>
  );
}

/**
 * Needs a logo, since nothing else of the connection is shown. The name only has to contain one of
 * the words, in whatever case: "Google Drive" matches "google drive". The order of POPULAR plays
 * no part, as the matches keep the order of the connections.
 */
function isPopular({ name, logo_url }: Connection): boolean {
  return Boolean(logo_url) && POPULAR.some((word) => name.toLowerCase().includes(word));
}
