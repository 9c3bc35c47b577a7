/*
 * Draws the button that creates the maintainer, with state and handler from the caller's
 * `useOrgWikiMaintainer`. The caller decides whether to show it.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { useOrgWikiMaintainer } from "./use-org-wiki-maintainer";

interface CreateMaintainerButtonProps {
  readonly state: ReturnType<typeof useOrgWikiMaintainer>;
  readonly analyticsId: string;
  readonly className?: string;
}

export function CreateMaintainerButton({ state, analyticsId, className }: CreateMaintainerButtonProps) {
  const { isCreating, isFetchingInstallation, handleCreateOrgWiki } = state;
  // Also disabled during any fetch of the maintainer, as the answer may be that there is one
  // already.
  return (
    <Button
      size="sm"
      disabled={isCreating || isFetchingInstallation}
      onClick={handleCreateOrgWiki}
      analyticsId={analyticsId}
      analyticsCategory="wiki"
      className={className}
    >
      <Icon name="IconPlay" size={14} />
      {isCreating ? "Creating..." : "Create Wiki Maintainer"}
    </Button>
  );
}
