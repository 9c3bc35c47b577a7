/*
 * Puts the apps page together: a header with the create button, a toolbar with the ownership tabs
 * and the search, and the grid beneath. Tabs and search don't talk to the grid directly. They
 * change the address, useAppsSearch reads it again, and the grid gets the new ownership and query
 * as props. Creating an app means starting a chat with a ready-made first message.
 */
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Button } from "@/client/kit/buttons/button";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { Icon } from "@/client/kit/icons/icon";
import { ExpandingSearchInput } from "@/client/kit/lists/expanding-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useStartChat } from "@/client/library/creation/use-start-chat";
import { AppsGrid } from "./apps-grid";
import { useAppsSearch } from "./apps-search";

/**
 * The const assertion keeps the values as the literals "owned" and "shared", which the ownership
 * type needs; as plain strings they wouldn't fit.
 */
const OWNERSHIPS = [
  { value: "owned", label: "Owned by you" },
  { value: "shared", label: "Shared with you" },
] as const;

/** The small tools that people built, the user's own or those of others, each running on its card. */
export function AppsPage() {
  usePageTitle("Apps");
  // An address that names neither gives "owned" and an empty query, so both are always strings
  // here.
  const { ownership, query, showOwnership, searchFor } = useAppsSearch();
  // One hook serves the header's button and the one in the empty state, so while either is
  // creating an app, both are disabled.
  const { start, isSubmitting: isCreating } = useStartChat();
  // Shared by both buttons, so they begin the same chat.
  const createApp = () => void start({ messages: [{ type: "text", text: "I want to create an app..." }] });
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader analyticsCategory="apps">
        <div className="flex min-w-0 items-center gap-1">
          <PageHeaderTitle>Apps</PageHeaderTitle>
          <AboutApps />
        </div>
        <Button
          size="xs"
          disabled={isCreating}
          aria-busy={isCreating}
          analyticsId="apps-create-app"
          analyticsCategory="apps"
          onClick={createApp}
        >
          <Icon name="IconPlusSmall" size={14} />
          Create app
        </Button>
      </PageHeader>
      <ListToolbar
        end={
          <ExpandingSearchInput
            label="Search apps"
            initialValue={query}
            onSearch={searchFor}
            analyticsId="apps-search"
            analyticsCategory="apps"
          />
        }
      >
        <FilterTabs
          aria-label="Filter apps"
          items={OWNERSHIPS}
          value={ownership}
          onValueChange={showOwnership}
          className="-ml-2"
          analyticsIdPrefix="apps-filter"
        />
      </ListToolbar>
      <FadeScroll fadeDistance="xl" className="min-h-0 flex-1 px-4.5 pt-1 pb-8">
        <AppsGrid
          ownership={ownership}
          query={query}
          onClearSearch={() => searchFor("")}
          onCreateApp={createApp}
          isCreating={isCreating}
        />
      </FadeScroll>
    </div>
  );
}

/**
 * Used twice below: shown as the tooltip, and as the label of an icon that has no text of its own.
 */
const ABOUT = "Tools built for your team.";

function AboutApps() {
  return (
    <Tooltip content={ABOUT} side="right">
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard has no other way to the text. */}
      <span role="note" aria-label={ABOUT} tabIndex={0} className="flex rounded-md p-1 text-icon-stroke">
        <Icon name="IconCircleInfo" size={14} />
      </span>
    </Tooltip>
  );
}
