import { Navigate, useParams } from "@tanstack/react-router";
import type { Connection } from "@/api/types";
import { connectFlow } from "@/client/connections/model/integration-utils";
import { useConnectionRefetch } from "@/client/connections/model/use-connection-refetch";
import { isNotFoundError } from "@/client/core/api/api-error";
import { useApiQuery } from "@/client/core/api/queries";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { ConnectorAccounts } from "./connector-accounts";

/** One connector with the user's accounts and what others share with them. */
export function ConnectorPage() {
  const slug = useParams({ strict: false, select: ({ slug }) => slug }) ?? "";
  // The service has another list at this address.
  if (slug === "categories") return <Navigate to="/customize/connectors" search={{ query: slug }} replace />;
  return <ConnectorOfAddress key={slug} slug={slug} />;
}

function ConnectorOfAddress({ slug }: { readonly slug: string }) {
  useConnectionRefetch();
  const params = { path: { slug }, query: { flow: connectFlow } };
  const { data, error, refetch, isFetching } = useApiQuery("get", "/connections/{slug}", { params });
  const [first, ...others] = data?.data ?? [];
  if (isNotFoundError(error)) {
    // What was there has just been deleted. What never was may be found under another name.
    const search = first ? {} : { query: slug };
    return <Navigate to="/customize/connectors" search={search} replace />;
  }
  if (first) return <ConnectorView rows={[first, ...others]} />;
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
  return (
    <div className="m-auto transition-opacity delay-300 starting:opacity-0">
      <Spinner size="md" />
    </div>
  );
}

function ConnectorView({ rows }: { readonly rows: readonly [Connection, ...Connection[]] }) {
  // As it is offered, if the service says that, else as it was connected first.
  const connector = rows.find(({ id }) => !id) ?? rows[0];
  usePageTitle(connector.name);
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader>
        <Breadcrumb>
          <BreadcrumbList>
            <BreadcrumbItem>
              <BreadcrumbLink
                render={
                  <AppLink
                    unstyled
                    to="/customize/connectors"
                    analyticsId="connector-page-connectors-breadcrumb"
                    analyticsCategory="connector-page"
                  />
                }
              >
                Connectors
              </BreadcrumbLink>
            </BreadcrumbItem>
            <BreadcrumbSeparator />
            <BreadcrumbItem>
              <BreadcrumbPage>{connector.name}</BreadcrumbPage>
            </BreadcrumbItem>
          </BreadcrumbList>
        </Breadcrumb>
      </PageHeader>
      <div className="min-h-0 flex-1 overflow-y-auto [scrollbar-gutter:stable]">
        <div className="mx-auto flex w-full max-w-192 flex-col gap-6 px-6 py-10">
          <ConnectorAccounts connector={connector} rows={rows} />
        </div>
      </div>
    </div>
  );
}
