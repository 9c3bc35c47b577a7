/*
 * Shows a strip that links to the import settings, unless a stored flag says it was dismissed.
 * Only the dismiss button sets that flag; following the link leaves the notice in place.
 */
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { ProviderIcon } from "@/client/meetings/imports/provider-icon";

const CATEGORY = "meetings-page";

/**
 * The ids select the icons. The sentence in the notice names the same services by hand, so a
 * change here has to be made there too, and the icon grid is laid out for four.
 */
const providers = [
  { id: "granola", label: "Granola" },
  { id: "fathom", label: "Fathom" },
  { id: "fireflies", label: "Fireflies" },
  { id: "notion", label: "Notion" },
];

/** Tells that notes of other services can be brought along, until somebody has read it. */
export function MeetingsImportNotice() {
  // The flag outlives the page in local storage. Another key would bring the notice back for
  // everybody who has dismissed it.
  const [isDismissed, setIsDismissed] = useStorageState({
    key: "meetings-import-notice-dismissed",
    defaultValue: false,
  });
  // This stands after the hook, since hooks have to run in the same order on each render.
  if (isDismissed) return null;
  return (
    <div className="relative flex flex-wrap items-center gap-x-4 gap-y-2 rounded-lg bg-elevation-2 py-3 pr-11 pl-4 text-sm">
      <div className="grid grid-cols-4 gap-1 sm:grid-cols-2">
        {providers.map(({ id, label }) => (
          <ProviderIcon key={id} providerId={id} label={label} size="sm" />
        ))}
      </div>
      <div className="min-w-0 flex-[1_1_16rem]">
        <h3 className="font-medium">Import your past meetings</h3>
        <p className="text-pretty text-secondary-foreground text-xs">
          Bring notes and transcripts over from Granola, Fathom, Fireflies and Notion.
        </p>
      </div>
      <AppLink
        variant="outline"
        size="sm"
        to="/settings/org/meeting-imports"
        analyticsId="meetings-import-notice-open"
        analyticsCategory={CATEGORY}
      >
        Import meetings
      </AppLink>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label="Dismiss"
        analyticsId="meetings-import-notice-dismiss"
        analyticsCategory={CATEGORY}
        onClick={() => setIsDismissed(true)}
        className="absolute top-2 right-2 sm:inset-y-0 sm:my-auto"
      >
        <Icon name="IconCrossLarge" size={12} />
      </Button>
    </div>
  );
}
