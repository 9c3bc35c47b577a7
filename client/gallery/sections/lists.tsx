/*
 * Shows the pieces that lists are built from: tools, search fields, empty states, section heads,
 * two-line rows and lists of facts. Lists is static markup whose callbacks do nothing, so its
 * samples keep no state of their own here. The working part is Tools, which holds a search text
 * and a sort order and feeds both back into its controls. SORTS supplies the sort menu's options
 * and also the starting choice.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { Icon } from "@/client/kit/icons/icon";
import { ExpandingSearchInput } from "@/client/kit/lists/expanding-search-input";
import { ListRow } from "@/client/kit/lists/list-row";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import { SortMenu } from "@/client/kit/table/sort-menu";
import { currentSortOption, type SortOption } from "@/client/kit/table/sort-options";

/**
 * The id names an option, while sort_by names the field to order on, and the two can differ: the
 * option name sorts by title, ascending, so A comes before Z. updated and created both run
 * descending, which puts the latest first.
 */
const SORTS: readonly SortOption[] = [
  { id: "updated", label: "Last edited", sort_by: "updated_at", sort_direction: "desc" },
  { id: "created", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "name", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
];

/**
 * Each ListSearchInput drawn directly here turns focusOnCmdF off, which leaves the one in Tools as
 * the field that keeps the default. Turning it on in several would make them compete for one key
 * press. The expanding search sits in a container of its own, so container queries measure that
 * 16rem box and not the whole page. Avatars next to the same name in text get an empty alt, so
 * that a screen reader doesn't read the name twice; the meeting row's avatar has no such text
 * beside it and keeps its default. A count of 0 is passed as a number, unlike the head named Runs,
 * which passes none.
 */
function Lists() {
  return (
    <>
      <Specimen
        title="Tools over a list"
        note="Everything is 28 px high. The list hears of a search once typing rests; clear it, or press Ctrl+F."
        className="block"
      >
        <Tools />
      </Specimen>
      <Specimen title="Search field">
        <ListSearchInput placeholder="Search members..." onSearch={() => {}} focusOnCmdF={false} />
        <ListSearchInput initialValue="invoices" onSearch={() => {}} focusOnCmdF={false} />
        <ListSearchInput initialValue="invoices" isLoading onSearch={() => {}} focusOnCmdF={false} />
        <span className="@container flex w-64 justify-end">
          <ExpandingSearchInput label="Search skills" roomBy="toolbar" onSearch={() => {}} />
        </span>
      </Specimen>
      <Specimen title="Nothing to show" className="grid lg:grid-cols-2">
        <EmptyState
          icon="IconAtom"
          title="No automations yet"
          description="Automations automate tasks on a schedule. Create one to run automation tasks automatically."
        >
          <Button size="sm">
            <Icon name="IconPlusLarge" size={14} />
            New automation
          </Button>
        </EmptyState>
        <EmptyState icon="IconPageSearch" title="No canvases found for &quot;invoices&quot;">
          <Button size="sm" variant="ghost">
            Clear filters
          </Button>
        </EmptyState>
      </Specimen>
      <Specimen title="Section heads" className="block">
        <SectionHeader icon="IconPeopleGroup2" title="Customers" count={9} onShowAll={() => {}} />
        <SectionHeader title="Installed" count={0} />
        <SectionHeader title="Runs">
          <FilterTriggerButton label="Status" />
        </SectionHeader>
      </Specimen>
      <Specimen
        title="Rows with two lines"
        note="Actions take the place of what stands at the end."
        className="block max-w-xl"
      >
        <ListRow
          link={<CoverLink to="/meetings" aria-label="Importer: what the error log says" />}
          icon={<IconTile icon="IconCalendar2" />}
          title="Importer: what the error log says"
          detail="16:00 - 16:30"
          trailing={<UserAvatar fullName="Mila Novak" />}
          actions={
            <Button size="compact" variant="outline">
              Open notes
            </Button>
          }
        />
        <ListRow
          size="sm"
          icon={<UserAvatar size="xl" fullName="Ben Okafor" alt="" />}
          title="Ben Okafor"
          detail="ben.okafor@northwind.example"
          trailing={
            <Button size="compact" variant="ghost" className="-mr-2 font-normal">
              Editor
              <Icon name="IconChevronDownSmall" size={12} />
            </Button>
          }
        />
        <ListRow
          size="sm"
          icon={<IconTile round>🛠️</IconTile>}
          title="Engineering and everybody who reads what engineering writes about what it built last week"
          detail="Group"
        />
        <ListRow render={<button type="button" />} title="Ben Okafor · yesterday" detail="v43" />
      </Specimen>
      <Specimen title="Facts" className="grid items-start gap-8 sm:grid-cols-2">
        <DetailList>
          <DetailRow label="Account">Ana Ruiz</DetailRow>
          <DetailRow label="Connected at">14 Sep 2026, 10:42</DetailRow>
          <DetailRow label="Scopes" align="start">
            Read issues, create issues, follow projects, comment in the name of whoever asks
          </DetailRow>
        </DetailList>
        <DetailList values="end">
          <DetailRow label="Next run">Tomorrow at 9:00</DetailRow>
          <DetailRow label="Created by">
            <UserAvatar size="sm" fullName="Ana Ruiz" alt="" /> Ana Ruiz
          </DetailRow>
        </DetailList>
      </Specimen>
    </>
  );
}

/**
 * Search text goes from the field through setQuery into query, which comes back as the field's
 * initialValue and decides whether the Clear button is there. With "invoices" in query the button
 * is drawn, and pressing it sets query to an empty string, which removes the button again. The
 * date filter is fixed at its sample value, and its onClear changes nothing.
 */
function Tools() {
  const [query, setQuery] = useState("");
  // Passed as a function so that the starting option is worked out on the first render only. The
  // empty object means that no sort has been chosen yet, so currentSortOption decides what to
  // start with from SORTS alone.
  const [sort, setSort] = useState(() => currentSortOption(SORTS, {}));
  // An empty query is falsy and React draws nothing for an empty string, so the condition before
  // the Clear button needs no comparison.
  return (
    <ListToolbar
      className="px-0"
      end={
        <SortMenu
          options={SORTS}
          value={sort}
          onValueChange={setSort}
          analyticsIdPrefix="gallery"
          analyticsCategory="gallery"
        />
      }
    >
      <ListSearchInput initialValue={query} onSearch={setQuery} />
      <FilterTriggerButton label="Date" prefix="Date:" value="Last 30 days" onClear={() => {}} />
      <Button variant="outline" size="compact">
        <Icon name="IconFilter" size={14} />
        Filters
      </Button>
      {query && (
        <Button variant="ghost" size="compact" onClick={() => setQuery("")}>
          Clear
        </Button>
      )}
    </ListToolbar>
  );
}

export default { title: "Lists", order: 3, view: Lists };
