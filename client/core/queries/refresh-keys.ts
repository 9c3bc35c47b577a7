import type { QueryClient } from "@tanstack/react-query";

/** Reads again whatever was marked, by `meta: { refreshKeys }`, with one of the keys. */
export async function invalidateByRefreshKeys(
  queryClient: QueryClient,
  refreshKeys: readonly string[] | null | undefined,
): Promise<void> {
  if (!refreshKeys?.length) return;
  await queryClient.invalidateQueries({
    predicate: ({ meta }) => {
      const marks = meta?.refreshKeys;
      return Array.isArray(marks) && marks.some((mark) => refreshKeys.includes(mark));
    },
  });
}
