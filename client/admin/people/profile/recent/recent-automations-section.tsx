/*
 * Shows the automations that a user created as a card on the profile, with a link to the full
 * list. The items come from useRecentItems, are narrowed to those with a blueprint, and go to
 * RecentItemsSection, which decides whether the table or a substitute is drawn.
 */
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { madeBy, useRecentItems } from "./recent-items";
import { RecentItemsSection, type RecentSectionProps } from "./recent-items-section";
import { RecentItemsTable } from "./recent-items-table";

/** The automations that somebody created. */
export function RecentAutomationsSection({ user, name, isSelf }: RecentSectionProps) {
  const query = useRecentItems(user.id, ["agent"]);
  // Stays undefined until there is data, since an empty array would mean that nothing was found.
  // The filter runs after the fetch, so if five items arrive and two have a prompt_blueprint, two
  // are shown.
  const automations =
    query.data && (query.data.data ?? []).filter(({ prompt_blueprint }) => prompt_blueprint);
  // The table and the link are both children, so neither appears when the list is empty. Their
  // elements are created even while loading, hence the empty array in place of undefined.
  return (
    <RecentItemsSection
      title="Automations"
      description={
        isSelf
          ? "Automations you’ve created. Other users will only see automations you’ve shared with them."
          : `Automations ${name} created that are shared with you.`
      }
      icon="IconPlayCircle"
      emptyText={
        isSelf
          ? "You haven’t created any automations yet."
          : `${name} hasn’t shared any automations with you.`
      }
      errorCategory="user-profile-recent-agents-error-state"
      items={automations}
      query={query}
    >
      <RecentItemsTable kind="automation" items={automations ?? []} />
      <div className="border-border border-t px-2.5 py-2">
        <AppLink
          variant="ghost"
          size="xs"
          to="/agents"
          search={madeBy(user.id)}
          analyticsId="view-more-user-agents"
          analyticsCategory="user-profile"
        >
          View all automations
          <Icon name="IconArrowRight" size={14} />
        </AppLink>
      </div>
    </RecentItemsSection>
  );
}
