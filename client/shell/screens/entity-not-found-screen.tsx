/*
 * Tells a signed-in user that something can't be found, and offers the way home and their other
 * accounts.
 */
import { capitalize } from "@/client/core/format/words";
import { Notice } from "@/client/shell/session/notice";
import { HomeLink } from "./home-link";
import { OtherAccounts } from "./other-accounts";
import { SEARCH_EMOJIS } from "./screen-emojis";

const ANALYTICS_CATEGORY = "404-screen";

/** For a signed-in user: the service doesn't tell what is missing from what is hidden. */
export function EntityNotFoundScreen({ entityLabel }: { readonly entityLabel: string }) {
  // Only the title capitalizes the label: "canvas" gives "Canvas not found" above "This canvas
  // doesn't exist".
  return (
    <Notice
      icon="IconMagnifyingGlass"
      emojis={SEARCH_EMOJIS}
      title={`${capitalize(entityLabel)} not found`}
      message={`This ${entityLabel} doesn't exist, or you don't have access to it.`}
    >
      <HomeLink analyticsCategory={ANALYTICS_CATEGORY} />
      <OtherAccounts analyticsCategory={ANALYTICS_CATEGORY} />
    </Notice>
  );
}
