/*
 * Renders a reload button as soon as the web update state names an available version, and nothing
 * before that. The rail and the workspace's name share it.
 */
import { reloadForNewVersion } from "@/client/core/updates/reload-for-new-version";
import { useWebUpdate } from "@/client/core/updates/web-update";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { UpdateBadge } from "./update-badge";

interface WebUpdateButtonProps {
  /**
   * Each place passes its own id, which keeps their clicks apart.
   */
  readonly analyticsId: string;
  /**
   * When left out, `IconButton` receives undefined.
   */
  readonly side?: "right" | "bottom";
}

/** Shows in a browser that a newer build is served, and loads it. */
export function WebUpdateButton({ analyticsId, side }: WebUpdateButtonProps) {
  const { availableVersion } = useWebUpdate();
  if (availableVersion === null) return null;
  return (
    <IconButton
      label="Reload to update"
      side={side}
      size="iconXs"
      className="rounded-full"
      analyticsId={analyticsId}
      analyticsCategory="sidebar"
      onClick={() => reloadForNewVersion()}
    >
      <UpdateBadge icon="IconArrowRotateClockwise" />
    </IconButton>
  );
}
