/*
 * Fills the place of a wiki without pages with a title, an explanation and the buttons that fit
 * the reader. An extra wiki answers for itself through `is_active`; otherwise the organization's
 * maintainer counts. While the first check for that maintainer runs, an icon stands in for the
 * text.
 */
import type { WikiInstallation } from "@/api/types";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { Icon } from "@/client/kit/icons/icon";
import { adminActionText } from "./admin-action-text";
import { CreateMaintainerButton } from "./create-maintainer-button";
import { useOrgWikiMaintainer } from "./use-org-wiki-maintainer";

interface WikiEmptyStateProps {
  /** The wiki unless it is the default one. */
  readonly extraWiki: WikiInstallation | undefined;
  readonly onAddSection?: (() => void) | undefined;
}

const IS_GROWING =
  "Wiki Maintainer is set up. As your team shares knowledge, it will grow the wiki on its own, creating new pages and keeping them up to date.";
const IS_PAUSED = "This wiki's Maintainer isn't running, so the wiki won't grow on its own.";

/** The chat input lies over its foot. */
const PLACE = "col-start-1 row-start-1 min-h-0 pb-(--wiki-chat-height)";

/** Stands in place of a wiki without pages, over the chat input. */
export function WikiEmptyState({ extraWiki, onAddSection }: WikiEmptyStateProps) {
  // Runs for an extra wiki too, as hooks can't be conditional, so that wiki also waits for the
  // check.
  const state = useOrgWikiMaintainer();
  // An extra wiki counts as having a maintainer even when it is paused. It never gets the create
  // button, and the pause shows in the description alone.
  const hasMaintainer = Boolean(extraWiki) || state.hasOrgWikiMaintainer;
  const isActive = extraWiki ? extraWiki.is_active : state.hasOrgWikiMaintainer;
  if (state.isCheckingInstallation) {
    return (
      <div className={cn("flex items-center justify-center", PLACE)}>
        <IconTile icon="IconBooks" round className="size-12" />
      </div>
    );
  }
  // With no extra wiki and no maintainer, an admin with the feature reads "Add Wiki Maintainer
  // to…" above the create button, while a member reads "Ask an admin to add Wiki Maintainer to…"
  // without it.
  return (
    <EmptyState
      icon="IconBooks"
      title={hasMaintainer ? "Your wiki is just getting started" : "Create your organization wiki"}
      description={
        isActive
          ? IS_GROWING
          : extraWiki
            ? IS_PAUSED
            : adminActionText(state, "Add Wiki Maintainer to turn shared knowledge into wiki pages.")
      }
      className={PLACE}
    >
      {state.canCreateOrgWiki && !hasMaintainer && (
        <CreateMaintainerButton state={state} analyticsId="create-wiki-maintainer" />
      )}
      {onAddSection && (
        <Button
          size="sm"
          onClick={onAddSection}
          analyticsId="wiki-empty-add-section"
          analyticsCategory="wiki"
        >
          <Icon name="IconPlusSmall" size={14} />
          New section
        </Button>
      )}
    </EmptyState>
  );
}
