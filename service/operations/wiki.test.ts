/*
 * Exercises the wiki's endpoints against one test service, started before the first test and
 * stopped after the last. Its records are shared, so what one test changes, such as a contested
 * claim or withdrawn grants, is still there for the next. Requests are made as a named person; the
 * service's own records are touched directly only to read a page's text or to take grants away.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { canvases } from "../records/canvases";
import { canvasId } from "../seeds/canvas-seed";
import { LAUNCH_PLAN, PRICING_QUESTIONS } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

const HALDEN_PAGE = canvasId("wikihalden");

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Gives the landing or, if the request was refused, the error, so that a test can match either
 * one.
 */
const landingFor = async (personId: string, wiki?: string) => {
  const params = { query: wiki ? { wiki } : {} };
  const { data, error } = await service.as(personId).GET("/wiki/landing", { params });
  return data?.data ?? error;
};

/**
 * Hands back the whole response, because some callers check the data and others the status of a
 * refusal.
 */
const contest = (personId: string, canvas_id: string, claim_slug: string, status = "contested" as const) =>
  service.as(personId).PATCH("/wiki/claims/{canvas_id}/{claim_slug}", {
    params: { path: { canvas_id, claim_slug } },
    body: { status },
  });

test("the landing shows the home page, the sections and what changed last", async () => {
  const landing = await landingFor("user_ben");
  // `toMatchObject` compares arrays by length and order, so there must be exactly these five
  // sections. The digest may have more rows, thanks to `arrayContaining`.
  expect(landing).toMatchObject({
    home_section: { page: { title: "How Northwind works", excerpt: expect.stringMatching(/^Who we are/) } },
    digest: { rows: expect.arrayContaining([expect.objectContaining({ id: HALDEN_PAGE, can_edit: true })]) },
    has_more_entity_types: false,
    sections: [
      { title: "Customers", placement: "main", count: "4" },
      { title: "Product", placement: "main" },
      { title: "Decisions", placement: "main" },
      { title: "Words", placement: "side", layout: "list" },
      { slug: "recent-pages", placement: "side" },
    ],
  });
  expect(await landingFor("user_ben", "sales")).toMatchObject({
    home_section: { page: { title: "How we sell" } },
  });
  // A key that no wiki has is refused, not answered with an empty landing.
  expect(await landingFor("user_ben", "nowhere")).toMatchObject({ status_code: 404 });
});

test("a contested claim is contested in the page's text and in the digest, by the person who did it", async () => {
  const { data } = await contest("user_ben", HALDEN_PAGE, "two-sites");
  expect(data?.data).toMatchObject({ slug: "two-sites", status: "contested" });
  // The status is kept in the page's text, as an indented line below the claim.
  expect(service.readCanvas(HALDEN_PAGE)?.content).toMatch(/Two sites join in February\n +status: contested/);
  expect(await landingFor("user_ana")).toMatchObject({
    digest: {
      rows: expect.arrayContaining([
        expect.objectContaining({
          id: HALDEN_PAGE,
          chips: expect.arrayContaining([
            expect.objectContaining({ slug: "two-sites", status: "contested" }),
          ]),
        }),
      ]),
    },
  });
  const { data: history } = await service.as("user_ana").GET("/canvas/{canvas_id}/history", {
    params: { path: { canvas_id: HALDEN_PAGE }, query: {} },
  });
  // The newest change comes first, under the name of the person whose id went along with the edit.
  expect(history?.data[0]).toMatchObject({ source: "user", author: { id: "user_ben" } });

  expect((await contest("user_ben", HALDEN_PAGE, "nobody-says-so")).response.status).toBe(404);
  expect((await contest("user_ben", LAUNCH_PLAN, "two-sites")).response.status).toBe(404);
});

test("a page of a new kind opens a section, which goes with its last page", async () => {
  const create = (entity_type: string, title = " Riga ") =>
    service.as("user_ben").POST("/wiki/pages", { body: { title, entity_type } });
  // An error has no `sections`; it counts as an empty list here.
  const titles = async () => {
    const landing = await landingFor("user_ana");
    return landing && "sections" in landing ? landing.sections.map(({ title }) => title) : [];
  };
  const { data } = await create("Places  we like");
  expect(data?.data).toMatchObject({ title: "Riga", canvas_type: "wiki" });
  // The two spaces of "Places  we like" have become one; quotes around the kind are optional.
  expect(data?.data.content).toMatch(/^---\nkind: "?Places we like"?\n---/);
  // Another spelling of the same kind joins the section there is, which keeps its first title.
  const { data: second } = await create("places we LIKE", "Oslo");
  expect((await titles()).filter((title) => /places/i.test(title))).toEqual(["Places we like"]);

  const { data: list } = await service.as("user_ana").GET("/wiki/pages", {
    params: { query: { section: "places-we-like", sort_by: "title", sort_direction: "asc" } },
  });
  expect(list?.data.map(({ title }) => title)).toEqual(["Oslo", "Riga"]);

  // Both pages have to go: the section lasts as long as one page is left in it.
  for (const page of [data, second]) {
    const path = { canvas_id: page?.data.id ?? "" };
    await service.as("user_ben").DELETE("/canvas/{canvas_id}", { params: { path } });
  }
  expect(await titles()).not.toContain("Places we like");
  // Refused are a name without a letter or digit, the title of a section the landing has anyway,
  // and a name of 61 characters.
  for (const refused of ["!?", "Recent pages", "x".repeat(61)]) {
    expect((await create(refused)).response.status).toBe(422);
  }
});

test("a canvas lists the claims that cite it, of pages that the reader may open", async () => {
  // A refusal carries no data and gives `undefined`, which tells it apart from the empty list of a
  // canvas that nothing cites.
  const citing = async (personId: string, canvas_id: string) => {
    const params = { path: { canvas_id } };
    const { data } = await service.as(personId).GET("/wiki/claim-references/{canvas_id}", { params });
    return data?.data.map(({ claim_slug }) => claim_slug);
  };
  expect(await citing("user_ana", LAUNCH_PLAN)).toEqual(
    expect.arrayContaining(["from-14-march", "one-month", "opening-day"]),
  );
  expect(await citing("user_ana", canvasId("wikiweekends"))).toEqual([]);
  expect(await citing("user_ana", PRICING_QUESTIONS)).toEqual(["one-price"]);
  // Without grants, the citing page is closed to this reader. The cited canvas still opens, so the
  // answer is an empty list.
  canvases(service.store).patch(canvasId("wikiprices"), { grants: [] });
  expect(await citing("user_ana", PRICING_QUESTIONS)).toEqual([]);
  // Here the cited canvas itself can't be opened, so the request is refused.
  expect(await citing("user_mila", PRICING_QUESTIONS)).toBeUndefined();
});

test("an admin begins an organisation's wiki by creating its maintainer, once", async () => {
  const [admin, member] = ["user_halden_1", "user_halden_2"];
  const create = (personId: string) => service.as(personId).POST("/wiki/org-maintainer", {});
  const { data: before } = await service.as(admin).GET("/wiki/org-maintainer", {});
  expect(before?.data).toBeNull();
  expect((await create(member)).response.status).toBe(403);
  // People may begin without it.
  const page = { title: "Drivers", entity_type: "Teams" };
  await service.as(member).POST("/wiki/pages", { body: page });
  // The member's page was enough to have a wiki, but it has no home page yet. `{}` matches
  // whatever the second section is.
  expect(await landingFor(admin)).toMatchObject({
    home_section: { page: null },
    sections: [{ title: "Teams" }, {}],
  });

  const { data } = await create(admin);
  const { maintainer, index_wiki } = data?.data ?? {};
  expect(await landingFor(member)).toMatchObject({ home_section: { page: { id: index_wiki?.id } } });
  // Asking again gives the same maintainer and no `index_wiki`, since the home page is there by
  // now.
  expect((await create(admin)).data?.data).toEqual({ maintainer });

  const { data: researcher } = await service.as(admin).POST("/wiki/org-researcher", {});
  expect(researcher?.data.researcher?.id).toMatch(/^memo_/);
  const { data: list } = await service.as(member).GET("/wiki/installations", {});
  // One installation in all: creating the maintainer took over the wiki that the member's page had
  // begun.
  expect(list?.data).toMatchObject([{ is_default: true, is_active: true, maintainer }]);
});
