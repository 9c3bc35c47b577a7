import { entityLabels } from "@/client/core/format/nouns";
import { Notice } from "@/client/shell/session/notice";
import { HomeLink } from "./home-link";
import { OtherAccounts } from "./other-accounts";

const ANALYTICS_CATEGORY = "folder-access-denied";

export function FolderAccessDeniedScreen() {
  return (
    <Notice
      icon="IconLock"
      title={`You don't have access to this ${entityLabels.folder}`}
      message={`Ask the ${entityLabels.folder} owner to share it with you.`}
    >
      <HomeLink analyticsId="folder-access-denied-go-home" analyticsCategory={ANALYTICS_CATEGORY} />
      <OtherAccounts analyticsCategory={ANALYTICS_CATEGORY} />
    </Notice>
  );
}
