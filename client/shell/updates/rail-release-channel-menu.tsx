import { useReleaseChannel } from "@/client/core/updates/release-channel";
import { DropdownMenuSub, DropdownMenuSubContent } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuSubTrigger } from "@/client/kit/menus/dropdown-menu-items";
import { AppVersionText } from "./app-version-text";
import { ReleaseCandidateMenuItem } from "./release-candidate-menu-item";

/** The version at the end of the account menu, and the way to release candidates for those who may have them. */
export function RailReleaseChannelMenu() {
  const { eligible } = useReleaseChannel();
  if (!eligible) {
    return (
      <p className="flex px-2 pt-1 pb-1.5 text-muted-foreground text-xs">
        <AppVersionText />
      </p>
    );
  }
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger className="text-muted-foreground text-xs">
        <AppVersionText />
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent className="w-64">
        <ReleaseCandidateMenuItem analyticsId="navigation-rail-release-candidate" />
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  );
}
