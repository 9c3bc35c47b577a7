/*
 * Takes the connector's slug from the address, loads its connections and chooses between a
 * redirect, the page, an error and a spinner. The answer goes through `connectorRowsOf`, which
 * gives null for an empty list, so "no rows" covers both an answer still to come and one without
 * connections. The order of the checks decides what wins when old rows and a new error are there
 * together.
 */
import { useParams } from "@tanstack/react-router";
import { DetailPageBar } from "@/client/connections/detail-page/detail-page-bar";
import { useKeptFocus } from "@/client/connections/detail-page/use-kept-focus";
import { isNotFoundError } from "@/client/core/api/api-error";
import { useApiQuery } from "@/client/core/api/queries";
import { Redirect } from "@/client/core/navigation/redirect";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { connectFlow } from "@/client/things/connection/integration-utils";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";
import { ConnectorPageBody } from "./connector-page-body";
import { connectorRowsOf } from "./connector-rows";

/** One connector with the user's accounts and what others share with them. */
export function ConnectorPage() {
  const slug = useParams({ strict: false, select: ({ slug }) => slug }) ?? "";
  // The service has another list at this address.
  if (slug === "categories") return <Redirect to="/customize/connectors" search={{ query: slug }} replace />;
  // The key mounts the content anew for another slug, so the focus remembered for one connector
  // isn't carried over to the next.
  return <ConnectorPageContent key={slug} slug={slug} />;
}

function ConnectorPageContent({ slug }: { readonly slug: string }) {
  useConnectionRefetch();
  const focus = useKeptFocus();
  const params = { path: { slug }, query: { flow: connectFlow } };
  const { data, error, refetch, isFetching } = useApiQuery("get", "/connections/{slug}", { params });
  const rows = connectorRowsOf(data?.data ?? []);
  // Comes before the rows are shown: after a deletion the old rows can still be there, and the
  // page has to be left all the same.
  if (isNotFoundError(error)) {
    // What was there has just been deleted. What never was may be found under another name.
    const search = rows ? {} : { query: slug };
    return <Redirect to="/customize/connectors" search={search} replace />;
  }
  // Rows win over other errors, so a failed refetch doesn't take away a page that is already
  // showing.
  if (rows) {
    return (
      <div className="flex min-h-0 min-w-0 flex-1 flex-col">
        <DetailPageBar name={rows.primary.name} list="connectors" />
        <div {...focus} className="contents">
          <ConnectorPageBody rows={rows} />
        </div>
      </div>
    );
  }
  // `data` without rows is an answer with an empty list. It counts as a failure here, as the
  // spinner would otherwise turn forever.
  if (error || data) {
    return (
      <ErrorState
        title="Failed to load connector"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        showHomeLink
        analyticsCategory="connector-page-error-state"
        className="m-auto"
      />
    );
  }
  // Starts out transparent and fades in after 300 ms, so a quick answer shows no spinner at all.
  return (
    <div className="m-auto transition-opacity delay-300 starting:opacity-0">
      <Spinner size="md" />
    </div>
  );
}
