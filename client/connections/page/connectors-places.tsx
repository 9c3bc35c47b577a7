import { useSearch } from "@tanstack/react-router";
import { Redirect } from "@/client/core/navigation/redirect";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";
import { ConnectorsPage } from "./connectors-page";
import type { ConnectorsPageSearch } from "./connectors-search";

/** The connectors among the settings, each with its dialog. */
export function AccountConnectorsPage() {
  return <ConnectorsPage {...useAddressSearch()} cardOpens="dialog" showConnectedFilter />;
}

/** The connectors in the customize area, each with a page of its own. What is connected stands in its sidebar. */
export function CustomizeConnectorsPage() {
  const address = useAddressSearch();
  const { connect, filter } = address.search;
  if (connect) return <Redirect to="/customize/connectors/$slug" params={{ slug: connect }} replace />;
  if (filter === "connected") {
    return <Redirect to="/customize/connectors" search={{ ...address.search, filter: undefined }} replace />;
  }
  return <ConnectorsPage {...address} cardOpens="page" showConnectedFilter={false} />;
}

function useAddressSearch() {
  const search: ConnectorsPageSearch = useSearch({ strict: false });
  const change = useChangeSearch<ConnectorsPageSearch>();
  return {
    search,
    onSearchChange: (next: ConnectorsPageSearch, options?: { readonly replace?: boolean }) =>
      change(() => next, { replace: false, ...options }),
  };
}
