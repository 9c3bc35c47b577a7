/*
 * Follows automations through the marketplace: an author submits one, an admin approves it where
 * that is needed, others install it, and then a new version, a withdrawal or a deletion has to
 * reach the right copies. Three canvases are in play: the source that the author edits, the
 * listing that a submission makes or renews, and the copy that each installer gets. The helpers
 * send one kind of request each and hand on the ids that the next step needs. All tests share one
 * service, so what a test changes for the whole of Northwind it also sets back.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { PublicationCreate } from "@/api/types";
import { reachOf } from "../network/reach";
import { automationRuns } from "../records/automation-runs";
import { automationOf } from "../records/automations";
import { chatLog } from "../records/chat-log";
import { keepsToItself } from "../records/keeps-to-itself";
import { organizations } from "../records/organizations";
import { storedPolicy, storePolicy } from "../records/restrictions";
import { canvasId } from "../seeds/canvas-seed";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Constant and therefore read-only, which is why it is spread into a new list wherever a request
 * needs one.
 */
const EVERYBODY = [{ grantee_type: "organization" }] as const;

/**
 * Gives the id of the canvas, which the requests on blueprints take as well. Without triggers
 * nothing starts the automation by itself.
 */
async function newAutomation(prompt: string, person = "user_ben"): Promise<string> {
  const body = { type: "agent" as const, name: "Digest", prompt, enabled: true, triggers: [] };
  const { data } = await service.as(person).POST("/blueprints", { body });
  return data?.data.canvas_id ?? "";
}

/**
 * By default it is for everybody and asks for no access of its author's; a test overrides only
 * what it is about. The status always comes along, so a refused submission has a code but no
 * publication fields.
 */
async function submit(source_canvas_id: string, more: Partial<PublicationCreate> = {}, person = "user_ben") {
  const body = { source_canvas_id, audience: [...EVERYBODY], grants_user_access: false, ...more };
  const { data, response } = await service.as(person).POST("/agent_templates/publications", { body });
  return { ...data?.data, code: response.status };
}

/**
 * Gives undefined when the canvas can't be read, which the tests use to show that it is gone.
 */
async function read(person: string, canvas_id: string) {
  const params = { path: { canvas_id } };
  return (await service.as(person).GET("/canvas/{canvas_id}", { params })).data?.data;
}

/**
 * The id is that of the installer's own copy, not of the listing that was installed.
 */
async function install(person: string, canvas_id = "") {
  const params = { path: { canvas_id } };
  const { data, response } = await service
    .as(person)
    .POST("/agent_templates/{canvas_id}/install", { params });
  return { id: data?.data.id ?? "", code: response.status };
}

/**
 * Hands back the whole answer, since the tests look at its error and its status as well as its
 * data.
 */
async function approve(publication_id = "") {
  const params = { path: { publication_id } };
  const ana = service.as("user_ana");
  return ana.POST("/agent_templates/publications/{publication_id}/approve", { params, body: null });
}

/**
 * The statuses come newest first, and live is undefined while no version is offered. Ben is the
 * one who asks, so the source has to be one of his.
 */
async function statusOf(canvas_id: string) {
  const params = { path: { canvas_id } };
  const ben = service.as("user_ben");
  const list = await ben.GET("/canvas/{canvas_id}/agent_template_publications", { params });
  const changes = await ben.GET("/canvas/{canvas_id}/agent_template_publications/source_status", { params });
  return {
    statuses: list.data?.data.publications.map(({ status }) => status),
    live: list.data?.data.latest_approved?.version,
    hasChanges: changes.data?.data.has_unpublished_changes,
  };
}

test("what others install or copy opens their canvases, though it ran in its author's name", async () => {
  const source = await newAutomation("Prepare my meetings from my notes.");
  const params = { path: { blueprint_id: source } };
  const body = { type: "agent", run_as_user_id: "user_ben" } as const;
  // Set before the submission, so that the listing is made from an automation that runs as Ben.
  await service.as("user_ben").PATCH("/blueprints/{blueprint_id}", { params, body });
  const { template_canvas_id } = await submit(source);
  const installed = await install("user_mila", template_canvas_id ?? "");
  const copied = await service
    .as("user_mila")
    .POST("/canvas/{canvas_id}/duplicate", { params: { path: { canvas_id: template_canvas_id ?? "" } } });
  // Installing and duplicating are two ways to a copy, and both have to end up alike. The policy
  // is kept under the id of the automation, so that is looked up from the canvas first.
  for (const id of [installed.id, copied.data?.data.id ?? ""]) {
    const automation = automationOf(service.store, id)?.id ?? "";
    expect(storedPolicy(service.store, automation)?.default_access).toBe("no_access");
    expect(keepsToItself(service.store, automation)).toBe(false);
  }
});

test("what others installed follows each new version, and nothing that its author only tries out", async () => {
  const source = await newAutomation("Write three lines.");
  const first = await submit(source);
  // Northwind asks for no approval here, so the version is live at once and nobody is named as
  // having decided on it.
  expect(first).toMatchObject({ status: "approved", version: 1, decided_by_user_id: null });
  const listing = first.template_canvas_id ?? "";
  const own = await install("user_mila", listing);
  // Installing twice gives the same copy, and the count below stays at one.
  expect(await install("user_mila", listing)).toEqual(own);
  expect(await read("user_mila", listing)).toMatchObject({
    install_count: 1,
    current_user_install_canvas_id: own.id,
    current_permission_level: "viewer",
  });

  // Changes the source alone. Until it is submitted again, version 1 stays live, Mila's copy keeps
  // its three lines, and only the author learns that there are unpublished changes.
  service.editCanvas(source, "Write five lines.", "user_ben");
  expect(await statusOf(source)).toEqual({ statuses: ["approved"], live: 1, hasChanges: true });
  expect(await read("user_mila", own.id)).toMatchObject({
    effective_content: "Write three lines.",
    source_template_canvas_id: listing,
  });
  await submit(source);
  expect(await statusOf(source)).toEqual({ statuses: ["approved", "approved"], live: 2, hasChanges: false });
  // The new version reaches the copy without Mila doing anything. The text is trimmed because
  // blanks around it don't matter here.
  expect((await read("user_mila", own.id))?.content?.trim()).toBe("Write five lines.");
  expect((await read("user_mila", listing))?.content?.trim()).toBe("Write five lines.");
});

test("a version for fewer people doesn't reach those who installed an earlier one", async () => {
  const source = await newAutomation("Write three lines.");
  const { template_canvas_id } = await submit(source);
  const own = await install("user_mila", template_canvas_id ?? "");
  service.editCanvas(source, "Only for admins.", "user_ben");
  // Mila is no admin, so version 2 isn't meant for her. Her copy isn't taken away but stays at the
  // text of version 1.
  await submit(source, { audience: [{ grantee_type: "admins" }] });
  const { content, effective_content } = (await read("user_mila", own.id)) ?? {};
  expect([content?.trim(), effective_content]).toEqual(["Write three lines.", "Write three lines."]);
});

test("a version that needs approval isn't live before it, and only the newest can be approved", async () => {
  const source = await newAutomation("Greet.");
  organizations(service.store).patch(NORTHWIND, { agent_publication_requires_approval: true });
  const first = await submit(source);
  const second = await submit(source);
  // Switched off again right after the two submissions, as the other tests publish without
  // approval. What was submitted meanwhile stays pending.
  organizations(service.store).patch(NORTHWIND, { agent_publication_requires_approval: false });
  expect(second).toMatchObject({ status: "pending", template_canvas_id: null });
  // The second submission took the place of the first, which was still waiting.
  expect(await statusOf(source)).toMatchObject({ statuses: ["pending", "superseded"] });

  const params = { path: { publication_id: second.id ?? "" } };
  const path = "/agent_templates/publications/{publication_id}/approve";
  expect((await service.as("user_ben").POST(path, { params, body: null })).response.status).toBe(403);
  // The older one can't be approved any more, not even by an admin, or it would go live in place
  // of what the author submitted last.
  expect((await approve(first.id)).error).toMatchObject({
    status_code: 409,
    code: "publication_not_pending",
  });
  const { data } = await approve(second.id);
  expect(data?.data).toMatchObject({ status: "approved", decided_by_user_id: "user_ana" });
  // Approved once, it isn't pending any longer and gets the same refusal as the superseded one.
  expect((await approve(second.id)).response.status).toBe(409);
});

test("a listing changes by publishing alone, also for who made it", async () => {
  const { template_canvas_id } = await submit(await newAutomation("Greet."));
  const params = { path: { canvas_id: template_canvas_id ?? "" } };
  const ben = service.as("user_ben");
  const title = await ben.PATCH("/canvas/{canvas_id}", { params, body: { title: "Mine" } });
  const body = { permissions: [{ grantee_type: "public" as const, permission_level: "viewer" as const }] };
  const access = await ben.PUT("/canvas/{canvas_id}/permissions", { params, body });
  // Ben made the listing and still may change neither its title nor who has access.
  expect([title.response.status, access.response.status]).toEqual([403, 403]);

  const own = await install("user_mila", template_canvas_id ?? "");
  const change = {
    params: { path: { blueprint_id: own.id } },
    body: { type: "agent", default_model: null },
  } as const;
  // Mila's copy follows the listing, so even its model isn't hers to change, and below she can't
  // publish it as her own either.
  expect((await service.as("user_mila").PATCH("/blueprints/{blueprint_id}", change)).response.status).toBe(
    403,
  );
  expect((await submit(own.id, {}, "user_mila")).code).toBe(422);

  // A copy to edit has left the listing.
  for (const canvas_id of [own.id, template_canvas_id ?? ""]) {
    // Duplicating is the way to a version that can be edited. It starts switched off and without a
    // link to the listing, from the installed copy as well as from the listing itself.
    const copy = await service
      .as("user_mila")
      .POST("/canvas/{canvas_id}/duplicate", { params: { path: { canvas_id } } });
    expect(copy.data?.data).toMatchObject({ canvas_type: "agent", prompt_blueprint: { enabled: false } });
    expect(copy.data?.data.source_template_canvas_id).toBeUndefined();
  }
  expect((await submit(canvasId("weekinreview"))).code).toBe(403);
});

test("an approved grant opens in runs what is closed to the installer, until the listing is taken off", async () => {
  // Leaves everything open but the network, which gets the access that is passed in.
  const only = (access: "full_access" | "no_access") => ({
    version: 1 as const,
    default_access: "full_access" as const,
    system_overrides: [{ system: "network", access, resource_overrides: [] }],
  });
  const source = await newAutomation("Read the news.");
  storePolicy(service.store, automationOf(service.store, source)?.id ?? "", only("full_access"));
  const submitted = await submit(source, { grants_user_access: true });
  // The submission asks for access on its author's behalf, so it has to wait for an admin even
  // though Northwind asks for no approval otherwise.
  expect(submitted.status).toBe("pending");
  const listing = (await approve(submitted.id)).data?.data.template_canvas_id ?? "";
  const own = await install("user_mila", listing);
  const run = await service.as("user_mila").POST("/blueprint_runs", {
    body: { blueprint_id: own.id, override_disabled: true },
  });
  const started = automationRuns(service.store).get(run.data?.data.id ?? "");
  // The prompt is found in the chat of the run, so Mila's copy did run with the text of the
  // listing.
  expect(JSON.stringify(chatLog(service.store).list(started?.chat_id ?? ""))).toContain("Read the news.");

  // From here on the network is closed to all of Northwind. What Mila's run can still reach, it
  // reaches by the approved grant.
  storePolicy(service.store, NORTHWIND, only("no_access"));
  const url = new URL("https://github.com/northwind");
  // Asked anew each time, because the answer changes with the policy and the listing while the
  // person and the canvas stay the same.
  const reaches = (personId: string) =>
    reachOf(service, { personId, canvasId: started?.canvas_id ?? "" }, url, "web_fetch").isOpen;
  expect(reaches("user_mila")).toBe(true);
  const review = await service
    .as("user_ana")
    .GET("/agent_templates/publications/{publication_id}/access_review", {
      params: { path: { publication_id: submitted.id ?? "" } },
    });
  // The admin is told in the review that the audience itself has less access than the automation
  // would bring.
  expect(review.data?.data.entries[0]?.narrower_access).toContain("no access in Network");

  const params = { path: { canvas_id: listing } };
  const unpublish = (person: string) =>
    service.as(person).POST("/agent_templates/{canvas_id}/unpublish", { params, body: {} });
  expect((await unpublish("user_mila")).response.status).toBe(403);
  expect((await unpublish("user_ben")).response.status).toBe(200);
  expect(await statusOf(source)).toMatchObject({ statuses: ["unpublished"], live: undefined });
  // The grant ends with the listing, although the copy stays and keeps its text. Nobody can
  // install it anew.
  expect(reaches("user_mila")).toBe(false);
  expect((await install("user_leila", listing)).code).toBe(409);
  expect(await read("user_mila", own.id)).toMatchObject({ effective_content: "Read the news." });
  // Takes the policy away again, or the network would stay closed in the tests that follow.
  storePolicy(service.store, NORTHWIND, null);
});

test("an automation goes with its listing only if that is said, and the copies only if that is said too", async () => {
  const source = await newAutomation("Greet.");
  const { template_canvas_id: listing } = await submit(source);
  const own = await install("user_mila", listing ?? "");
  const path = { canvas_id: source };
  const ben = service.as("user_ben");
  const refused = await ben.DELETE("/canvas/{canvas_id}", { params: { path } });
  // The refusal names the listing and who has installed it, which is what somebody needs to know
  // before deciding on the two flags.
  expect(refused.error).toMatchObject({
    code: "marketplace_listing_exists",
    data: { template_canvas_id: listing, installer_user_ids: ["user_mila"] },
  });
  const query = { delete_marketplace_listing: true };
  expect((await ben.DELETE("/canvas/{canvas_id}", { params: { path, query } })).response.status).toBe(200);
  expect(await read("user_ben", listing ?? "")).toBeUndefined();
  const kept = await read("user_mila", own.id);
  // The copy outlives the listing with a text of its own, and no longer points to where it came
  // from.
  expect(kept?.content).toContain("Greet.");
  expect(kept?.source_template_canvas_id).toBeUndefined();

  const other = await newAutomation("Greet.");
  const { template_canvas_id: second } = await submit(other);
  const copy = await install("user_mila", second ?? "");
  const all = { ...query, delete_marketplace_installations: true };
  // This time the listing is deleted and not the source. Mila's copy goes with it as the second
  // flag asks, while the source remains and shows its version as unpublished.
  await ben.DELETE("/canvas/{canvas_id}", { params: { path: { canvas_id: second ?? "" }, query: all } });
  expect(await read("user_mila", copy.id)).toBeUndefined();
  expect(await statusOf(other)).toMatchObject({ statuses: ["unpublished"], live: undefined });
});

test("admins read what became of a colleague's submissions, but nothing of what was never submitted", async () => {
  // Gives the number of submissions, or the status if they may not be read.
  const historyOf = async (person: string, canvas_id: string) => {
    const path = "/canvas/{canvas_id}/agent_template_publications";
    const answer = await service.as(person).GET(path, { params: { path: { canvas_id } } });
    return answer.data?.data.publications.length ?? answer.response.status;
  };
  const submitted = canvasId("competitornews");
  expect(await historyOf("user_ana", submitted)).toBe(1);
  expect(await historyOf("user_mila", submitted)).toBe(403);
  // Being an admin isn't enough here: without a submission the automation is its author's business
  // alone.
  expect(await historyOf("user_ana", await newAutomation("Nobody else's business."))).toBe(403);
});

test("admins find what awaits them, beside the version that is live", async () => {
  const ana = service.as("user_ana");
  const query = { pending_only: true };
  const { data } = await ana.GET("/agent_templates/publication_summaries", { params: { query } });
  const count = await ana.GET("/agent_templates/publication_summaries/pending_count");
  // The two answers are held against each other and not against a fixed number, since earlier
  // tests may leave submissions pending.
  expect(count.data?.data.pending_count).toBe(data?.data.length);
  // One entry carries both versions, so an admin sees that version 1 stays live while version 2
  // waits.
  expect(data?.data).toContainEqual({
    latest_approved: expect.objectContaining({ version: 1 }),
    is_published: true,
    latest_after_approved: expect.objectContaining({ version: 2, status: "pending" }),
  });
  const ben = service.as("user_ben");
  expect((await ben.GET("/agent_templates/publication_summaries", {})).response.status).toBe(403);

  const list = { canvas_type: ["agent_template" as const], active_marketplace_listings_only: true, size: 50 };
  const offered = async (person: string) =>
    (await service.as(person).GET("/canvas/", { params: { query: { ...list, sort_by: "install_count" } } }))
      .data?.data ?? [];
  // The one installed most comes first.
  expect((await offered("user_ana"))[0]).toMatchObject({ title: "Customer call brief", install_count: 4 });
  const titles = (await offered("user_mila")).map(({ title }) => title);
  expect(titles).toContain("New hire welcome");
  // Two listings that Mila isn't offered, although her list is asked for in the same way as Ana's.
  expect(titles).not.toContain("Invoice reminder");
  expect(titles).not.toContain("Stand-up notes");
});

test("who was picked before stays beside everybody, but for those who have left", async () => {
  const [mila, gone] = ["user_mila", "user_gone"].map(
    (grantee_user_id) => ({ grantee_type: "user", grantee_user_id }) as const,
  );
  const people = mila && gone ? [mila, gone] : [];
  const source = await newAutomation("Write a digest");
  // Refused because of the one who has left. With everybody beside them the same two are accepted
  // below, and user_gone is dropped without an error while Mila stays.
  expect(await submit(source, { audience: people })).toMatchObject({ code: 422 });
  const { snapshot } = await submit(source, { audience: [...EVERYBODY, ...people] });
  expect(snapshot?.audience).toEqual([...EVERYBODY, mila]);

  const review = await service
    .as("user_ben")
    .POST("/canvas/{canvas_id}/agent_template_publications/access_review", {
      params: { path: { canvas_id: source } },
      body: { audience: snapshot?.audience ?? [] },
    });
  // Mila belongs to everybody, so the review has one entry for the two and doesn't list her a
  // second time.
  expect(review.data?.data.entries.map(({ audience }) => audience)).toEqual(EVERYBODY);
});
