/*
 * Shows the canvases that a user created as a card on the profile, with a link to all of them. The
 * query's list goes unfiltered to RecentItemsSection, which draws the table and the link only if
 * there is at least one item.
 */
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { madeBy, useRecentItems } from "./recent-items";
import { RecentItemsSection, type RecentSectionProps } from "./recent-items-section";
import { RecentItemsTable } from "./recent-items-table";

/** The canvases that somebody created. */
export function RecentCanvasesSection({ user, name, isSelf }: RecentSectionProps) {
  const query = useRecentItems(user.id);
  // Undefined means not loaded, and an empty array means loaded with nothing to show; an answer
  // without its list counts as the latter.
  const canvases = query.data && (query.data.data ?? []);
  // The texts differ by viewer because others see only what was shared with them: an empty list on
  // someone else's profile doesn't mean that they made nothing.
  return (
    <RecentItemsSection
      title="Recent canvases"
      description={
        isSelf
          ? "Canvases you’ve created. Other users will only see canvases you’ve shared with them."
          : `Canvases ${name} created that are shared with you.`
      }
      icon="IconNotepad"
      emptyText={
        isSelf ? "You haven’t created any canvases yet." : `${name} hasn’t shared any canvases with you.`
      }
      errorCategory="user-profile-recent-canvases-error-state"
      items={canvases}
      query={query}
    >
      <RecentItemsTable kind="canvas" items={canvases ?? []} />
      <div className="border-border border-t px-2.5 py-2">
        <AppLink
          variant="ghost"
          size="xs"
          to="/canvases"
          search={madeBy(user.id)}
          analyticsId="view-more-user-canvases"
          analyticsCategory="user-profile"
        >
          View all canvases
          <Icon name="IconArrowRight" size={14} />
        </AppLink>
      </div>
    </RecentItemsSection>
  );
}
