import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { Icon } from "@/client/kit/icons/icon";
import { TILE_CLASSES } from "./tile-classes";

export function CreateAutomationTile() {
  return (
    <AppLink
      variant="outline"
      to="/agents"
      search={{ create: true }}
      analyticsId="home-create-automation"
      analyticsCategory="home-suggested-prompts"
      className={TILE_CLASSES}
    >
      <Icon name="IconPlayCircle" className="shrink-0 text-icon-stroke" />
      <span className="truncate">Create an automation</span>
      <Badge variant="outline" size="sm">
        New
      </Badge>
    </AppLink>
  );
}
