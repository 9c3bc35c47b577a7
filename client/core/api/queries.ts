import {
  type InfiniteData,
  infiniteQueryOptions,
  queryOptions,
  type UseInfiniteQueryOptions,
  type UseInfiniteQueryResult,
  type UseMutationOptions,
  type UseMutationResult,
  type UseQueryOptions,
  type UseQueryResult,
  useInfiniteQuery,
  useMutation,
  useQuery,
} from "@tanstack/react-query";
import type { ApiError, PageInfo } from "@/api/types";
import { apiClient } from "./api-client";
import type { RequestFailure } from "./api-error";
import { AppQueryClient } from "./app-query-client";
import type { CacheChange } from "./cache-changes";
import { followWindowFocus } from "./follow-window-focus";
import type { ApiAnswer, ApiMethod, ApiParameters, ApiPath, IfOptional, ParametersThen } from "./operations";
import type { ApiQueryKey } from "./query-keys";
import { saveShownAtOnce } from "./shown-changes";

/**
 * The window's one query cache. A failed query waits until its view or the user tries again. Requests are tried
 * whatever the browser says of the network: the service may run on this machine, and a change that waited for a
 * connection would happen when nobody expects it any more.
 */
export const appQueryClient = new AppQueryClient({
  defaultOptions: {
    queries: { retry: false, networkMode: "always", refetchOnReconnect: true },
    mutations: { networkMode: "always" },
  },
});

followWindowFocus();

type QueryOptions<Method extends ApiMethod, Path extends ApiPath<Method>, Data> = Omit<
  UseQueryOptions<ApiAnswer<Method, Path>, RequestFailure, Data, ApiQueryKey<Method, Path>>,
  "queryKey" | "queryFn"
>;

/** A cached query: `data` is the answer's envelope, or what `select` makes of it. */
export function useApiQuery<
  Method extends ApiMethod,
  Path extends ApiPath<Method>,
  Data = ApiAnswer<Method, Path>,
>(
  method: Method,
  path: Path,
  ...[parameters, options]: ParametersThen<Method, Path, QueryOptions<Method, Path, Data>>
): UseQueryResult<Data, RequestFailure> {
  return useQuery({ ...queryOf(method, path, parameters), ...options });
}

/** The same query outside a hook: to prefetch, fetch, read, write or invalidate what `useApiQuery` shows. */
export function apiQueryOptions<Method extends ApiMethod, Path extends ApiPath<Method>>(
  method: Method,
  path: Path,
  ...[parameters]: ParametersThen<Method, Path>
) {
  return queryOptions(queryOf(method, path, parameters));
}

function queryOf<Method extends ApiMethod, Path extends ApiPath<Method>>(
  method: Method,
  path: Path,
  parameters = {} as ApiParameters<Method, Path>,
) {
  const queryKey: ApiQueryKey<Method, Path> = [method, path, parameters];
  return {
    queryKey,
    queryFn: ({ signal }: { signal: AbortSignal }) => request(method, path, { ...parameters, signal }),
  };
}

type Cursor = string | null;
type Pages<Path extends ApiPath<"get">> = InfiniteData<ApiAnswer<"get", Path>, Cursor>;

interface Paging<Path extends ApiPath<"get">> {
  /** The query parameter that takes the cursor. */
  readonly pageParamName?: string;
  readonly initialPageParam?: Cursor;
  /** Where the next page begins; nothing when there is none. */
  readonly getNextPageParam?: (lastPage: ApiAnswer<"get", Path>) => Cursor | undefined;
}

type PagedQueryOptions<Path extends ApiPath<"get">, Data> = Paging<Path> &
  Omit<
    UseInfiniteQueryOptions<ApiAnswer<"get", Path>, RequestFailure, Data, ApiQueryKey<"get", Path>, Cursor>,
    "queryKey" | "queryFn" | keyof Paging<Path>
  >;

/** A list that is read page by page, by default with the `after` cursor and the answer's `page_info`. */
export function useApiInfiniteQuery<Path extends ApiPath<"get">, Data = Pages<Path>>(
  method: "get",
  path: Path,
  ...[parameters, options]: ParametersThen<"get", Path, PagedQueryOptions<Path, Data>>
): UseInfiniteQueryResult<Data, RequestFailure> {
  const { pageParamName, initialPageParam, getNextPageParam, ...rest } = options ?? {};
  const paging = { pageParamName, initialPageParam, getNextPageParam };
  return useInfiniteQuery({ ...pagedQueryOf(method, path, parameters, paging), ...rest });
}

/** The same pages outside a hook. */
export function apiInfiniteQueryOptions<Path extends ApiPath<"get">>(
  method: "get",
  path: Path,
  ...[parameters, paging]: ParametersThen<"get", Path, Paging<Path>>
) {
  return infiniteQueryOptions(pagedQueryOf(method, path, parameters, paging));
}

function pagedQueryOf<Path extends ApiPath<"get">>(
  method: "get",
  path: Path,
  parameters = {} as ApiParameters<"get", Path>,
  { pageParamName = "after", initialPageParam = null, getNextPageParam = nextCursor }: Paging<Path> = {},
) {
  // Pages and a plain answer of the same parameters differ in shape. The mark keeps them apart in the cache, and
  // standing inside the third element it leaves matching by path or parameters as it is.
  const marked = { ...parameters, paged: true };
  const queryKey: ApiQueryKey<"get", Path> = [method, path, marked];
  return {
    queryKey,
    queryFn: ({ pageParam, signal }: { pageParam: Cursor; signal: AbortSignal }) => {
      const query = { ...parameters.params?.query, [pageParamName]: pageParam ?? undefined };
      return request(method, path, { ...parameters, params: { ...parameters.params, query }, signal });
    },
    initialPageParam,
    getNextPageParam,
  };
}

function nextCursor(page: unknown): Cursor | undefined {
  const { page_info: info } = page as { page_info?: PageInfo };
  return info?.has_next_page ? info.end_cursor : undefined;
}

type MutationOptions<Method extends ApiMethod, Path extends ApiPath<Method>, OnMutate> = Omit<
  UseMutationOptions<ApiAnswer<Method, Path>, RequestFailure, Variables<Method, Path>, OnMutate>,
  "mutationKey" | "mutationFn"
>;

/** What a change shows at once, before the service has it. */
interface ShownAtOnce<Method extends ApiMethod, Path extends ApiPath<Method>> {
  /**
   * What the change makes of the cache. It shows from the first moment, stays when the service has saved it, and alone
   * is taken back when that fails. Once there is an answer it is asked again: a new record has its real id then.
   */
  readonly showAtOnce?: (
    parameters: ApiParameters<Method, Path>,
    answer?: ApiAnswer<Method, Path>,
  ) => readonly CacheChange[];
}

type Variables<Method extends ApiMethod, Path extends ApiPath<Method>> =
  | ApiParameters<Method, Path>
  // With `void`, `mutate()` may be called without an argument.
  | IfOptional<Method, Path, void, never>;

/** A change: its variables are the parameter record, its result is the answer's envelope. */
export function useApiMutation<Method extends ApiMethod, Path extends ApiPath<Method>, OnMutate = unknown>(
  method: Method,
  path: Path,
  { showAtOnce, ...options }: MutationOptions<Method, Path, OnMutate> & ShownAtOnce<Method, Path> = {},
): UseMutationResult<ApiAnswer<Method, Path>, RequestFailure, Variables<Method, Path>, OnMutate> {
  return useMutation({
    mutationKey: [method, path],
    mutationFn: (variables, { client }) => {
      const parameters = { ...variables } as ApiParameters<Method, Path>;
      const save = () => request(method, path, parameters);
      if (!showAtOnce) return save();
      return saveShownAtOnce(client, (answer) => showAtOnce(parameters, answer), save);
    },
    ...options,
  });
}

/** Resolves to the answer, rejects with the service's error. */
async function request<Method extends ApiMethod, Path extends ApiPath<Method>>(
  method: Method,
  path: Path,
  options: object,
): Promise<ApiAnswer<Method, Path>> {
  // The client's own types depend on a path that is known; here it may be any.
  const send = apiClient.request as unknown as (
    method: string,
    path: string,
    options: object,
  ) => Promise<{ data?: ApiAnswer<Method, Path>; error?: ApiError }>;
  const { data, error } = await send(method, path, options);
  if (error) throw error;
  return data as ApiAnswer<Method, Path>;
}
