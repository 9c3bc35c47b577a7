import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { AppLink } from "@/client/kit/basics/app-link";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { ResourceSourceIcon } from "@/client/kit/icons/resource-source-icon";

/** Hangs below the composer and invites to connect the tools that people know, until somebody has had enough of it. */
export function ConnectAppsBar() {
  const { features } = useFeaturesConfig();
  const [isDismissed, setIsDismissed] = useStorageState({
    key: "connect-apps-upsell-bar-dismissed",
    defaultValue: false,
  });
  if (isDismissed) return null;
  const tools = [
    "slack",
    "linear",
    "github",
    features.connect_google_tasks && "google_tasks",
    features.connect_discord && "discord",
  ].filter((tool) => typeof tool === "string");
  return (
    <div className="mx-3 flex h-9 items-center rounded-b-xl bg-muted pr-2 text-sm">
      <AppLink
        unstyled
        to="/settings/account/connections"
        analyticsId="connect-apps-upsell-bar"
        analyticsCategory="canvas-chat"
        className="flex h-full min-w-0 flex-1 items-center gap-3 rounded-bl-xl px-3 text-secondary-foreground transition-colors hover:text-foreground"
      >
        <span className="min-w-0 flex-1 truncate">Get the most out of Korvel by connecting your tools</span>
        <span className="flex shrink-0 items-center gap-2.5 max-sm:hidden">
          {tools.map((tool) => (
            <ResourceSourceIcon key={tool} source={tool} />
          ))}
        </span>
      </AppLink>
      <IconButton
        label="Dismiss"
        size="iconXs"
        analyticsId="connect-apps-upsell-bar-close"
        analyticsCategory="canvas-chat"
        onClick={() => setIsDismissed(true)}
      >
        <Icon name="IconCrossSmall" className="text-icon-stroke" />
      </IconButton>
    </div>
  );
}
