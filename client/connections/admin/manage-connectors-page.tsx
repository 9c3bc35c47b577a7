/*
 * Shows organization admins a searchable list of connectors, and everybody else a notice in its
 * place. Search text, filter and categories aren't component state: they are read from the
 * address, and each control writes its change back there through one navigate helper. The changed
 * address gives `useConnectorSettings` new input, and its result feeds both the list and the busy
 * sign of the search field.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { AdminConnectorList } from "./admin-connector-list";
import { ConnectorCategoriesSelect } from "./connector-categories-select";
import {
  type ConnectorSettingsFilter,
  type ConnectorSettingsSearch,
  connectorSettingsFilterOf,
  connectorSettingsFilters,
} from "./connector-settings-search";
import { ConnectorsDefaultSetting } from "./connectors-default-setting";
import { useConnectorSettings } from "./use-connector-settings";

const CATEGORY = "admin-connections";

/** Which connectors people may set up, and which ones are recommended to them. */
export function ManageConnectorsPage() {
  usePageTitle("Manage Connectors");
  // The hooks for the address and the settings sit in `ManageConnectors`, below this choice, so
  // someone who isn't an admin doesn't start the settings request by coming here.
  return useIsOrgAdmin() ? <ManageConnectors /> : <ManageConnectorsAccessRequired />;
}

function ManageConnectors() {
  // With `strict: false` the search isn't tied to one route's type, so the type is stated here by
  // hand.
  const search: ConnectorSettingsSearch = useSearch({ strict: false });
  const navigate = useNavigate();
  // Merges a change into the present search, so the controls don't erase each other: with `query:
  // "git"` in the address, picking a filter keeps the query. Clearing the text or choosing "all"
  // passes `undefined`, which overwrites the old value and so takes it out of the address.
  // Replacing the history entry keeps Back from stepping through every typed search.
  const change = (changes: ConnectorSettingsSearch) =>
    void navigate({
      to: "/settings/admin/connections",
      search: (current) => ({ ...current, ...changes }),
      replace: true,
    });
  const list = useConnectorSettings(search);
  return (
    <SettingsPage>
      <ManageConnectorsTitle />
      <ConnectorsDefaultSetting />
      <ListSearchInput
        autoFocus
        placeholder="Search connectors..."
        initialValue={search.query}
        onSearch={(text) => change({ query: text || undefined })}
        isLoading={list.isPlaceholderData}
        analyticsId="admin-connections-search"
        analyticsCategory={CATEGORY}
        className="w-full"
      />
      <div className="flex w-full flex-wrap items-center gap-2">
        <FilterTabs
          aria-label="Filter connectors"
          items={FILTER_TABS}
          value={connectorSettingsFilterOf(search)}
          onValueChange={(filter) => change({ filter: filter === "all" ? undefined : filter })}
          analyticsIdPrefix="admin-connections-filter"
          className="flex-wrap"
        />
        <ConnectorCategoriesSelect
          categories={search.categories}
          onCategoriesChange={(categories) => change({ categories })}
        />
      </div>
      <AdminConnectorList list={list} />
    </SettingsPage>
  );
}

/**
 * The tabs come in the key order of `connectorSettingsFilters`. `Object.entries` widens the keys
 * to `string`, hence the cast.
 */
const FILTER_TABS = Object.entries(connectorSettingsFilters).map(([value, { label }]) => ({
  value: value as ConnectorSettingsFilter,
  label,
}));

function ManageConnectorsTitle() {
  return (
    <SettingsSectionTitle
      title={
        <>
          Manage Connectors <AdminBadge access="view" />
        </>
      }
      description="Control which connectors users can set up. Star a connector to recommend it in Connectors and onboarding."
    />
  );
}

function ManageConnectorsAccessRequired() {
  return (
    <SettingsPage>
      <ManageConnectorsTitle />
      <SettingsSectionContent className="flex-row items-center gap-3 py-4">
        <IconTile icon="IconLock" />
        <div className="flex min-w-0 flex-col gap-1">
          <h3 className="font-medium text-sm">Admin access required</h3>
          <p className="text-pretty text-secondary-foreground text-xs">
            Only admins can manage connector availability for your organization.
          </p>
        </div>
      </SettingsSectionContent>
    </SettingsPage>
  );
}
