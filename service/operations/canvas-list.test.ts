/*
 * Asks one shared test service for canvas lists and checks their paging, order, filters, search
 * and run figures. Each request is made as a particular seeded person, so the expected ids depend
 * on the seeds as well as on that person's rights. The search tests create canvases that stay in
 * the service afterwards, and make them as people other than those whose seeded lists are checked.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { Canvas } from "@/api/types";
import { DELIVERY_TIMES, FROM_LINEAR, FROM_SLACK } from "../seeds/canvas-list";
import { canvasId } from "../seeds/canvas-seed";
import { HIRING_LOOP, LAUNCH_PLAN, PRESS_KIT, PRICING_QUESTIONS, WEEKLY_SYNC } from "../seeds/library";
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
    // At 200 a page, 1000 canvases take five requests, so the cursor is really put to use.
    const query = { sort_by: "title", sort_direction: "asc", size: 200, after } as const;
    const { data } = await service.as("user_ana_halden").GET("/canvas/", { params: { query } });
    listed.push(...(data?.data ?? []));
    // A false, null or empty value becomes undefined and ends the loop. So does a failed request,
    // which then shows as a wrong count instead of an endless run.
    after = (data?.page_info.has_next_page && data.page_info.end_cursor) || undefined;
  } while (after);
  // The two counts belong together: a canvas that came twice would make the list longer than the
  // set of its ids.
  expect(new Set(listed.map(({ id }) => id)).size).toBe(1000);
  expect(listed).toHaveLength(1000);
  const titles = listed.map(({ title }) => title ?? "");
  expect(titles).toEqual(titles.toSorted(new Intl.Collator("en").compare));
  expect(listed.every(({ permissions }) => permissions?.length)).toBe(true);
});

// The last row leaves both settings out and expects the same as the second: newest first.
test.each([
  ["updated_at", "asc"],
  ["updated_at", "desc"],
  [undefined, undefined],
] as const)("sorted by %s, %s, the list follows the last changes", async (sort_by, sort_direction) => {
  const query = { sort_by, sort_direction, canvas_type: ["default" as const] };
  const { data } = await service.as("user_ben").GET("/canvas/", { params: { query } });
  const dates = data?.data.map(({ updated_at }) => updated_at) ?? [];
  // With no dates, or all of them equal, the comparison of the order below would pass without
  // proving anything.
  expect(new Set(dates).size).toBeGreaterThan(3);
  expect(dates).toEqual(sort_direction === "asc" ? dates.toSorted() : dates.toSorted().reverse());
});

// Each row has a query, ids that must be listed and ids that must not; other canvases may appear
// as well. Bounds are compared as instants, so 09:20 at +01:00 means 08:20 UTC. Both ends count,
// which is why a meeting is found when from and to are its exact start.
test.each([
  [{ external_origin_type: ["slack_conversation", "zoom_meeting"] }, [FROM_SLACK], [FROM_LINEAR]],
  [{ shared_with: ["public"] }, [PRESS_KIT], [LAUNCH_PLAN]],
  [{ shared_with: ["organization"] }, [LAUNCH_PLAN, FROM_SLACK], [PRICING_QUESTIONS]],
  // Ana made it: that isn't what "shared with Ana" means.
  [{ shared_with: ["user_ana", "user_ben"] }, [PRICING_QUESTIONS], [LAUNCH_PLAN]],
  [{ shared_with: ["user_ana"] }, [], [PRICING_QUESTIONS]],
  [
    { created_at_from: "2026-11-16T09:20:00.000+01:00", created_at_to: "2026-11-19T23:00:00.000Z" },
    [FROM_SLACK],
    [FROM_LINEAR, LAUNCH_PLAN],
  ],
  // Notes belong to the time of their meeting, whenever they were begun.
  [
    { meeting_from: "2026-12-28T09:00:00.000Z", meeting_to: "2026-12-28T09:00:00.000Z" },
    [WEEKLY_SYNC],
    [LAUNCH_PLAN],
  ],
  [
    { created_at_from: "2026-12-28T09:00:00.000Z", created_at_to: "2026-12-28T09:00:00.000Z" },
    [],
    [WEEKLY_SYNC],
  ],
  [{ calendar_event_external_id: ["event_weekly_sync"] }, [WEEKLY_SYNC], [LAUNCH_PLAN]],
  [{ view: "involved" }, [PRICING_QUESTIONS, LAUNCH_PLAN], [HIRING_LOOP]],
  // A link that somebody followed once is found again, without the people behind it.
  [{}, [DELIVERY_TIMES], []],
] as const)("narrowed to %o, Ana's list has %o and not %o", async (query, shown, missing) => {
  // The rows are deeply readonly, so the query is cloned and loosened to fit the client's type.
  const asked = { params: { query: { size: 200, ...structuredClone(query) } as object } };
  const { data } = await service.as("user_ana").GET("/canvas/", asked);
  const ids = data?.data.map(({ id }) => id) ?? [];
  // Collects the ids that are absent rather than testing for true, so a failure names them.
  expect(shown.filter((id) => !ids.includes(id))).toEqual([]);
  expect(missing.filter((id) => ids.includes(id))).toEqual([]);
  // Holds for rows without this canvas too, as find then gives undefined. The last row makes sure
  // that it is listed at all.
  expect(data?.data.find(({ id }) => id === DELIVERY_TIMES)?.permissions).toBeUndefined();
});

test("somebody else's open link is in nobody's list who never followed it", async () => {
  const { data } = await service.as("user_ben").GET("/canvas/", { params: { query: { size: 200 } } });
  expect(data?.data.map(({ id }) => id)).not.toContain(DELIVERY_TIMES);
});

test("whoever searches finds the best match first", async () => {
  const mila = service.as("user_mila");
  // Made in an order that neither oldest nor newest first would turn into the expected one. The
  // ranks for "budget" are 0 for the same title, 1 for one that begins with it and 2 for one that
  // holds it further on.
  for (const title of ["Budget", "The budget of last year", "Budget for March"]) {
    await mila.POST("/canvas/", { body: { title } });
  }
  const { data } = await mila.GET("/canvas/", { params: { query: { query: "budget" } } });
  expect(data?.data.map(({ title }) => title)).toEqual([
    "Budget",
    "Budget for March",
    "The budget of last year",
  ]);
});

test("a page is found by its words behind those whose titles have them, by nobody who may not open it", async () => {
  const sofia = service.as("user_sofia");
  const create = async (title: string, text = "") => {
    const { data } = await sofia.POST("/canvas/", { body: { title } });
    const id = data?.data.id ?? "";
    service.editCanvas(id, text, "user_sofia");
    return id;
  };
  // Packs several cases into one text: a link whose address holds a word of its own, a person's
  // tag, a word half in bold and a second alphabet.
  const text =
    "The [kettle](https://shop.example/samovar) of <user:user_ben/Ben> is **Über**hitzt, and Чайник too.";
  // The page found by its text is made last, so sorting by date alone would put it first. "uber
  // kett" gives the title match rank 3 and the other rank 4.
  const [byTitle, byText] = [await create("Überhitzter Kettle"), await create("Kitchen", text)];
  await create("Lunch");
  const find = async (query: string, person = sofia) => {
    const { data } = await person.GET("/canvas/", { params: { query: { query } } });
    return data?.data.map(({ id }) => id);
  };

  // Polls because an edit needn't be searchable at once. The searches after it can ask directly,
  // since this text has been found by then.
  await expect.poll(() => find("uber kett")).toEqual([byTitle, byText]);
  // Every word has to be found: the second is in the text, the first is nowhere.
  expect(await find("кухня чай")).toEqual([]);
  // The words may be spread out, here one in the title and one in the text.
  expect(await find("kitchen & чай")).toEqual([byText]);
  // Nobody sees these on the page.
  expect(await find("samovar")).toEqual([]);
  expect(await find("kettle", service.as("user_mila"))).toEqual([]);

  // Replaces the whole text, so the old words must stop matching. Once "kettle" no longer finds
  // the page, "cups" can be asked for without polling.
  service.editCanvas(byText, "Only cups", "user_sofia");
  await expect.poll(() => find("kettle")).toEqual([byTitle]);
  expect(await find("cups")).toEqual([byText]);
});

test("a list of automations tells how often each has run, and when an active one runs next", async () => {
  const query = { canvas_type: ["agent"], fields: ["agent_run_stats"], size: 50 } as const;
  const asked = { params: { query: structuredClone(query) as object } };
  const { data } = await service.as("user_ana").GET("/canvas/", asked);
  const statsOf = (handle: string) => data?.data.find(({ id }) => id === canvasId(handle));
  // The service's own clock decides what is past or still to come, not the machine's.
  const now = service.clock.now();
  const active = statsOf("weekinreview");
  expect(active?.run_count).toBeGreaterThan(0);
  // A missing date is parsed from an empty string to NaN, which fails both comparisons.
  expect(Date.parse(active?.last_run_at ?? "")).toBeLessThan(now);
  expect(Date.parse(active?.next_run_at ?? "")).toBeGreaterThan(now);
  // It has a schedule, too, but it is off.
  expect(statsOf("oldbranches")).toMatchObject({ run_count: 1, next_run_at: null });
  expect(statsOf("interviewthemes")).toMatchObject({ run_count: 0, last_run_at: null });
});
