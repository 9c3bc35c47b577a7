/*
 * Reads one state object from the maintainer hook and uses it for the sentence on what to do next,
 * for whether a button appears, and as the button's own input. Whether a maintainer exists isn't
 * checked here: the warning is drawn wherever the component is rendered, so its parent has to
 * decide when it applies.
 */
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { adminActionText } from "./admin-action-text";
import { CreateMaintainerButton } from "./create-maintainer-button";
import { useOrgWikiMaintainer } from "./use-org-wiki-maintainer";

/** Says that nobody keeps the organization's wiki any more, and how that ends. */
export function WikiMaintainerMissingBanner() {
  // Read once and passed on, so the sentence and the button rest on the same state.
  const state = useOrgWikiMaintainer();
  return (
    <div className="@container">
      <Alert variant="warning" role="status">
        <Icon name="IconCircleInfo" />
        <div className="flex @lg:flex-row flex-col @lg:items-center gap-x-4 gap-y-2">
          <div className="min-w-0 flex-1">
            <AlertTitle>Wiki Maintainer is missing</AlertTitle>
            <AlertDescription>
              {`Existing pages are still available, but the wiki will no longer grow or stay up to date. ${adminActionText(state, "Create it to resume wiki updates.")}`}
            </AlertDescription>
          </div>
          {state.canCreateOrgWiki && (
            <CreateMaintainerButton
              state={state}
              analyticsId="wiki-maintainer-banner-create"
              className="self-start @lg:self-center"
            />
          )}
        </div>
      </Alert>
    </div>
  );
}
