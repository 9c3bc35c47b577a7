import { afterAll, beforeAll, expect, test } from "vitest";
import type { Canvas } from "@/api/types";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("a long list comes sorted, page by page, each canvas once and with who may open it", async () => {
  const listed: Canvas[] = [];
  let after: string | undefined;
  do {
    const query = { sort_by: "title", sort_direction: "asc", size: 200, after } as const;
    const { data } = await service.as("user_ana_halden").GET("/canvas/", { params: { query } });
    listed.push(...(data?.data ?? []));
    after = (data?.page_info.has_next_page && data.page_info.end_cursor) || undefined;
  } while (after);
  expect(new Set(listed.map(({ id }) => id)).size).toBe(1000);
  expect(listed).toHaveLength(1000);
  const titles = listed.map(({ title }) => title ?? "");
  expect(titles).toEqual(titles.toSorted(new Intl.Collator("en").compare));
  expect(listed.every(({ permissions }) => permissions?.length)).toBe(true);
});

test.each([
  ["updated_at", "asc"],
  ["updated_at", "desc"],
  [undefined, undefined],
] as const)("sorted by %s, %s, the list follows the last changes", async (sort_by, sort_direction) => {
  const query = { sort_by, sort_direction };
  const { data } = await service.as("user_ben").GET("/canvas/", { params: { query } });
  const dates = data?.data.map(({ updated_at }) => updated_at) ?? [];
  expect(new Set(dates).size).toBeGreaterThan(3);
  expect(dates).toEqual(sort_direction === "asc" ? dates.toSorted() : dates.toSorted().reverse());
});
