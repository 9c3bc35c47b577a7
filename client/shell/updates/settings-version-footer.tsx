import { useReleaseChannel } from "@/client/core/updates/release-channel";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { AppVersionText } from "./app-version-text";
import { ReleaseCandidateMenuItem } from "./release-candidate-menu-item";

/** The version at the foot of the settings, and the way to release candidates for those who may have them. */
export function SettingsVersionFooter() {
  const { eligible } = useReleaseChannel();
  if (!eligible) {
    return (
      // biome-ignore lint/a11y/useSemanticElements: a fieldset is for the fields of a form.
      <div
        role="group"
        aria-label="Application version"
        className="flex px-1.5 text-muted-foreground text-xs"
      >
        <AppVersionText />
      </div>
    );
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        size="xs"
        className="w-full justify-start text-muted-foreground"
        analyticsId="sidebar-settings-version"
        analyticsCategory="sidebar"
      >
        <AppVersionText />
        <Icon name="IconChevronRight" size={12} className="ml-auto" />
      </DropdownMenuTrigger>
      <DropdownMenuContent side="right" align="end" className="w-64 min-w-0">
        <ReleaseCandidateMenuItem analyticsId="sidebar-settings-release-candidate" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
