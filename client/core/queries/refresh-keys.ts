import type { QueryClient } from "@tanstack/react-query";

/** Reads again whatever was marked, by `meta: { refreshKeys }`, with one of the keys, and the lists at these paths. */
export async function invalidateByRefreshKeys(
  queryClient: QueryClient,
  refreshKeys: readonly string[] | null | undefined,
): Promise<void> {
  if (!refreshKeys?.length) return;
  const isNamed = (key: unknown) => refreshKeys.some((refreshKey) => refreshKey === key);
  await queryClient.invalidateQueries({
    predicate: ({ meta, queryKey: [, path] }) => {
      const marks = meta?.refreshKeys;
      return isNamed(path) || (Array.isArray(marks) && marks.some(isNamed));
    },
  });
}
