/*
 * Pairs each write to the service with what must happen to the React Query cache around it. Saving
 * an app's permissions puts the answer straight into the cache and reads again only after a
 * failure. The other hooks invalidate their keys once the call has settled, whether it worked or
 * not, together with everything under the app runtime prefix. Data access and row rules also pass
 * their edited records to the mutation, so that cached reads change along with the request.
 */
import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { APP_RUNTIME_PREFIX } from "@/client/apps/running/app-runtime-state";
import { recordChange } from "@/client/core/api/cache-changes";
import { apiQueryOptions, useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Saves who may change an app. A failure is told here. */
export function useSaveAppPermissions(appId: string) {
  const queryClient = useQueryClient();
  // Only the key is taken from the query options, so the write below lands in the entry that
  // readers of this list use.
  const { queryKey } = apiQueryOptions("get", "/apps/{app_id}/permissions", {
    params: { path: { app_id: appId } },
  });
  return useApiMutation("put", "/apps/{app_id}/permissions", {
    onSuccess: (answer) => void queryClient.setQueryData(queryKey, answer),
    async onError(error) {
      showErrorToast(error);
      await queryClient.invalidateQueries({ queryKey });
    },
  });
}

/** Saves what people who open an app may do with its data. */
export function useSaveDataAccess({ appId, storeId }: { readonly appId: string; readonly storeId: string }) {
  const queryClient = useQueryClient();
  const app = apiQueryKey("get", "/apps/{app_id}", { params: { path: { app_id: appId } } });
  const bindings = apiQueryKey("get", "/data_stores/{store_id}/bindings", {
    params: { path: { store_id: storeId } },
  });
  return useApiMutation("patch", "/data_stores/{store_id}/bindings/{binding_id}", {
    // The access level is cached twice, inside the app's own record and in the store's list of
    // bindings, so both are changed from the same body. An app whose data_store is empty keeps
    // that value.
    showAtOnce: ({ params, body }) => [
      recordChange(app, appId, (record) => ({
        ...record,
        data_store: record.data_store && { ...record.data_store, access: body.access },
      })),
      recordChange(bindings, params.path.binding_id, (binding) => ({ ...binding, access: body.access })),
    ],
    onError: (error) => showErrorToast(error),
    onSettled: () => refresh(queryClient, app, bindings, APP_RUNTIME_PREFIX),
  });
}

/** Saves who may use a data store. */
export function useSaveDataStorePermissions(storeId: string) {
  const queryClient = useQueryClient();
  const store = apiQueryKey("get", "/data_stores/{store_id}", { params: { path: { store_id: storeId } } });
  return useApiMutation("put", "/data_stores/{store_id}/permissions", {
    onError: (error) => showErrorToast(error),
    onSettled: () => refresh(queryClient, store, APP_RUNTIME_PREFIX),
  });
}

/** Saves the row rules of a store's tables. */
export function useSaveTableRules(storeId: string) {
  const queryClient = useQueryClient();
  const tables = apiQueryKey("get", "/data_stores/{store_id}/tables", {
    params: { path: { store_id: storeId } },
  });
  return useApiMutation("patch", "/data_stores/{store_id}/tables/{table_id}", {
    // The request speaks of `closed`, the cached table of `closed_at`, so the flag is taken out
    // before the other rules are spread. With { closed: true } the table gets the present time,
    // with { closed: false } it gets null, and with { read_scope: "own" } closed_at stays as it
    // was.
    showAtOnce: ({ params, body: { closed, ...rules } }) => [
      recordChange(tables, params.path.table_id, (table) => ({
        ...table,
        ...rules,
        ...(closed !== undefined && { closed_at: closed ? new Date().toISOString() : null }),
      })),
    ],
    onError: (error) => showErrorToast(error),
    onSettled: () => refresh(queryClient, tables, APP_RUNTIME_PREFIX),
  });
}

/** Reads again what a change may have touched: failed or not, the controls then show what the service has. */
async function refresh(queryClient: QueryClient, ...keys: readonly (readonly unknown[])[]): Promise<void> {
  // Invalidation matches by prefix, so a short key such as the runtime one reaches every query
  // that begins with it. The reads run side by side and the promise waits for all of them.
  await Promise.all(keys.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
}
