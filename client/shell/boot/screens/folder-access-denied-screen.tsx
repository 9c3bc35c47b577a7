/*
 * Shows a dead-end notice for a folder that the user may not open, with two ways out: the home
 * link and the panel for trying another account.
 */
import { entityLabels } from "@/client/core/format/nouns";
import { TryAnotherAccountPanel } from "@/client/shell/accounts/try-another-account-panel";
import { Notice } from "@/client/shell/session/notice";
import { HomeLink } from "./home-link";

/**
 * Shared by both ways out, so that their analytics fall under one category.
 */
const ANALYTICS_CATEGORY = "folder-access-denied";

export function FolderAccessDeniedScreen() {
  return (
    <Notice
      icon="IconLock"
      title={`You don't have access to this ${entityLabels.folder}`}
      message={`Ask the ${entityLabels.folder} owner to share it with you.`}
    >
      <HomeLink analyticsId="folder-access-denied-go-home" analyticsCategory={ANALYTICS_CATEGORY} />
      <TryAnotherAccountPanel analyticsCategory={ANALYTICS_CATEGORY} />
    </Notice>
  );
}
