/*
 * Runs proposed changes through the routes that accept and undo them, then reads the store and the
 * texts to see what came of it. `proposed` picks a seeded action item by type and index, and
 * `decide` posts it with the edits a test wants. One service, started once, serves the whole file,
 * so what an earlier test leaves accepted is still there for a later one. Where a test needs an
 * item that nobody has decided on, it puts a copy into the store under a new id. The move of a
 * claim is also called directly, because that test needs a service that is slow.
 */
import { setTimeout as wait } from "node:timers/promises";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { ActionItem, ActionItemAction } from "@/api/types";
import { doInSteps } from "../../long-work/in-steps";
import { actionItems, actionItemsOf } from "../../records/action-items";
import { addCanvas } from "../../records/add-canvas";
import { automationOf } from "../../records/automations";
import { attachmentsOf } from "../../records/canvas-attachments";
import { canvases } from "../../records/canvases";
import { chats, chatsOf, newChat } from "../../records/chats";
import { folders, foldersIn } from "../../records/folders";
import { type Person, people } from "../../records/people";
import { ROLLOUT } from "../../seeds/documents";
import { WIKI_OF_CUSTOMERS, WIKI_PAGE } from "../../seeds/every-change/changes-here";
import { EVERY_CHANGE } from "../../seeds/every-change/every-change";
import { LAUNCH_PLAN, SALARY_REVIEW } from "../../seeds/library";
import { startTestService, type TestService } from "../../testing";
import { WikiPage } from "../../wiki/page-text";
import { wikiClaimsMove } from "./wiki-changes";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * A canvas that can't be read gives an empty text: `toContain` fails on it, but a `not.toContain`
 * would pass, so check separately that the canvas is there where that matters.
 */
const textOf = (id: string) => service.readCanvas(id)?.content ?? "";

/** A change of this kind as somebody has proposed it, the first or a later one. */
function proposed(type: string, index = 0): ActionItem {
  // The index counts only items of this type, from 0: `proposed("agent_upsert", 1)` gives the
  // second `agent_upsert`, whatever stands between the two.
  const items = actionItemsOf(service.store, EVERY_CHANGE).filter(({ item }) => item.action.type === type);
  const record = items[index];
  if (!record) throw new Error(`No ${type} is proposed`);
  return record.item;
}

/**
 * Posts a decision and doesn't throw when it is refused: `status` and `detail` are then set and
 * `url` is empty. A test that expects success has to look at the outcome itself.
 */
async function decide(
  how: "accept" | "undo",
  item: ActionItem,
  change: Partial<ActionItemAction> = {},
  who = "user_ana",
) {
  const { id, action } = item;
  // Edits are laid over the top level only. A `canvas_reference` given in `change` replaces the
  // whole reference, with its address, and isn't merged into it.
  const edited = { ...action, ...change };
  const { data, error } = await service.as(who).POST(`/canvas/{canvas_id}/action_items/${how}`, {
    params: { path: { canvas_id: EVERY_CHANGE } },
    body: { ...item, action: edited, action_item: { id, action: edited } },
  });
  return { url: data?.data.action_item.result?.url ?? "", status: error?.status_code, detail: error?.detail };
}

/**
 * `/m/memo_1` gives `memo_1`. A query would stay on the id, so this doesn't suit the path of a
 * follow-up, which ends in `?chatId=`.
 */
const idIn = (url: string) => url.split("/").at(-1) ?? "";

test("an edit replaces its passage in the text, and goes back unless somebody has written there", async () => {
  const edit = proposed("canvas_edit");
  const { old_str, new_str } = edit.action as unknown as Record<"old_str" | "new_str", string>;
  // In a replacement string, `$&` stands for the match and `$1` for a group. The text has to
  // arrive as it was typed, which a plain `replace` with a string wouldn't do.
  await decide("accept", edit, { new_str: "What costs $& and $1?" });
  expect(textOf(LAUNCH_PLAN)).toContain("- What costs $& and $1?\n");
  // The item sent here still has the proposed `new_str`, not the one accepted above, so the
  // passage has to be found by what was remembered on accepting.
  await decide("undo", edit);
  expect(textOf(LAUNCH_PLAN)).toContain(`- ${old_str}\n`);

  await decide("accept", edit, { new_str });
  service.writeCanvas(LAUNCH_PLAN, (text) => text.replace(new_str, "Nothing is open"), "user_ben");
  expect(await decide("undo", edit)).toMatchObject({
    status: 422,
    detail: expect.stringContaining("Somebody has changed"),
  });
  expect(textOf(LAUNCH_PLAN)).toContain("Nothing is open");
  // A refused undo must leave the item accepted, since what it did still stands.
  expect(actionItems(service.store).get(edit.id)?.item.result?.status).toBe("accepted");
});

test("nothing changes where the passage is gone, or where somebody may not write", async () => {
  const change = proposed("canvas_move");
  expect(await decide("accept", change, { canvas: { id: SALARY_REVIEW } }, "user_ben")).toMatchObject({
    status: 403,
  });
  // The seeded edit is still accepted, as its last undo was refused in the test before. The copy
  // has an id of its own and no result, so it can be decided on afresh.
  const edit: ActionItem = { ...proposed("canvas_edit"), id: "action_item_gone", result: null };
  actionItems(service.store).put({ id: edit.id, canvas_id: EVERY_CHANGE, chat_id: null, item: edit });
  const canvas_reference = { id: ROLLOUT };
  const before = textOf(ROLLOUT);
  expect(await decide("accept", edit, { canvas_reference, old_str: "Never written" })).toMatchObject({
    status: 422,
    detail: expect.stringContaining("doesn't stand in the canvas any more"),
  });
  expect(textOf(ROLLOUT)).toBe(before);
});

test("a new folder has all that its card says, and goes again while it is empty", async () => {
  const change = proposed("folder_upsert");
  const count = foldersIn(service.store, "folder_product").length;
  // The icon passes the card's own check and is turned down only once the folder has been created.
  // The unchanged count below shows that the half-made folder was removed again.
  expect(await decide("accept", change, { icon: "no icon" })).toMatchObject({ status: 422 });
  expect(foldersIn(service.store, "folder_product")).toHaveLength(count);
  const { url } = await decide("accept", change, { inherit_parent_permissions: false });
  const folder = folders(service.store).get(idIn(url));
  expect(folder).toMatchObject({
    name: "Beta teams",
    icon: "🌱",
    parent_id: "folder_product",
    inherit_parent_permissions: false,
  });
  await decide("undo", change);
  expect(folders(service.store).get(idIn(url))).toBeUndefined();
});

test("an automation changes, and gets its triggers and its instructions back", async () => {
  // The first `agent_upsert` makes an automation; this second one changes one that is there
  // already, so undoing it has to restore and not remove.
  const change = proposed("agent_upsert", 1);
  const { url } = await decide("accept", change, { name: "Week on Thursday" });
  const id = idIn(url);
  // A function, so that the triggers are read again after the undo.
  const automation = () => automationOf(service.store, id)?.triggers?.[0];
  expect(canvases(service.store).get(id)?.title).toBe("Week on Thursday");
  expect(textOf(id)).toContain("Send it to the board");
  expect(automation()).toMatchObject({ rrule_expression: "FREQ=WEEKLY;BYDAY=TH" });
  await decide("undo", change);
  expect(canvases(service.store).get(id)?.title).toBe("Week in review");
  expect(textOf(id)).not.toContain("Send it to the board");
  expect(automation()).toMatchObject({ rrule_expression: "FREQ=WEEKLY;BYDAY=FR" });
});

test("what was made goes again, unless somebody has written in it", async () => {
  for (const type of ["canvas_create", "agent_upsert", "skill_create", "skill_install_github"]) {
    const change = proposed(type);
    // What a skill from GitHub is called stands in its folder there.
    const name = change.action.title ?? change.action.name ?? "Minutes";
    const made = await decide("accept", change);
    expect(canvases(service.store).get(idIn(made.url))?.title).toBe(name);
    await decide("undo", change);
    expect(canvases(service.store).get(idIn(made.url))).toBeUndefined();
  }
  // The loop has accepted and undone this same item. Accepting it once more makes another canvas.
  const change = proposed("canvas_create");
  const { url } = await decide("accept", change);
  // Ana accepted the change and writes here herself: her own later words keep the canvas from
  // being removed just as anybody else's would.
  service.writeCanvas(idIn(url), (text) => `${text}\nMine`, "user_ana");
  expect(await decide("undo", change)).toMatchObject({
    status: 422,
    detail: expect.stringContaining("Somebody has changed"),
  });
  expect(textOf(idIn(url))).toContain("Mine");
});

test("a changed skill gets back its text and its files", async () => {
  const change = proposed("skill_update");
  const { id } = change.action.skill_reference as { id: string };
  // Name and file id together show a new version: after an update `words.md` keeps its name but
  // points to another file.
  const filesOf = () => attachmentsOf(service.store, id).map(({ name, file_id }) => [name, file_id]);
  const before = [textOf(id).trim(), filesOf()];
  const withFile = (content: string) => ({ files: [{ type: "inline", path: "words.md", content }] });
  await decide("accept", change, withFile("Team"));
  const first = filesOf();
  expect(first.map(([name]) => name)).toContain("words.md");
  // A second change of the same skill with a file of the same name, so that its `words.md` becomes
  // a version on top of the first one's.
  const second: ActionItem = { ...change, id: "action_item_second" };
  actionItems(service.store).put({ id: second.id, canvas_id: EVERY_CHANGE, chat_id: null, item: second });
  await decide("accept", second, withFile("Account"));
  // The current `words.md` belongs to the second change, so the first can't be undone before it.
  // `changedSince` carries 409, but the route answers 422.
  expect(await decide("undo", change)).toMatchObject({ status: 422 });
  await decide("undo", second);
  // Undoing the second brings back the very file id that the first had put there. That is what
  // lets the first be undone next.
  expect(filesOf()).toEqual(first);
  await decide("undo", change);
  expect([textOf(id).trim(), filesOf()]).toEqual(before);
});

test("nobody who accepts one thing changes another", async () => {
  const edit: ActionItem = { ...proposed("canvas_edit"), id: "action_item_other", result: null };
  actionItems(service.store).put({ id: edit.id, canvas_id: EVERY_CHANGE, chat_id: null, item: edit });
  // The spread keeps the rest of the reference and only swaps the id. Where a card's address leads
  // to one canvas and its id names another, the reference is refused.
  const canvas_reference = { ...(edit.action.canvas_reference as object), id: SALARY_REVIEW };
  expect(await decide("accept", edit, { canvas_reference })).toMatchObject({ status: 422 });
  const deletion = proposed("skill_delete");
  // This id belongs to a canvas that exists but isn't a skill. It is answered as not found before
  // anything is deleted.
  expect(await decide("accept", deletion, { skill_reference: { id: EVERY_CHANGE } })).toMatchObject({
    status: 404,
  });
  expect(canvases(service.store).get(EVERY_CHANGE)).toBeDefined();
});

test("a deleted skill comes back with its text, and with a chat of its own", async () => {
  const change = proposed("skill_delete");
  const { id } = change.action.skill_reference as { id: string };
  const before = textOf(id);
  const { store } = service;
  const comment = { canvas_id: id, creator_id: "user_ana", created_at: new Date().toISOString() };
  // They go one after the other, and are still there when the skill comes back.
  store.transaction(() => {
    for (let count = 0; count < 3000; count++) chats(store).put(newChat(comment));
  });
  // Whoever may change it may not delete it.
  expect(await decide("accept", change)).toMatchObject({ status: 403 });
  await decide("accept", change, {}, "user_ben");
  expect(canvases(service.store).get(id)).toBeUndefined();
  // Bringing a skill back needs an owner too, judged by the remembered record, as the canvas
  // itself is gone.
  expect(await decide("undo", change)).toMatchObject({ status: 403 });
  // Makes sure that old chats are really left at this point; without them the undo would have
  // nothing to keep apart from the new chat.
  expect(chatsOf(store, id).length).toBeGreaterThan(0);
  await decide("undo", change, {}, "user_ben");
  expect(textOf(id)).toBe(before);
  // The count is taken only after a step queued now has run, so that clearing which goes on after
  // the undo would show if it took the new chat as well.
  const isDone = new Promise<void>((resolve) => {
    doInSteps(() => {
      resolve();
      return false;
    });
  });
  await isDone;
  expect(chatsOf(store, id)).toHaveLength(1);
});

test("a page of the wiki takes claims, contests and moves them", async () => {
  const change = proposed("wiki_claims_upsert");
  const before = textOf(WIKI_PAGE);
  await decide("accept", change);
  // `[^\n]*` lets the claim's line go on, while the status must stand on the very next line, so it
  // can't be that of another claim.
  expect(textOf(WIKI_PAGE)).toMatch(/text: Support answers on weekends[^\n]*\n\s+status: supported/);
  expect(textOf(WIKI_PAGE)).toMatch(/text: Teams in the Nordics go first.\n\s+status: contested/);
  expect(textOf(WIKI_PAGE)).toContain(
    "[Support answers on weekends from 9 January.](wiki-claim:support-answers-",
  );
  await decide("undo", change);
  expect(textOf(WIKI_PAGE).trim()).toBe(before.trim());

  await decide("accept", proposed("wiki_claims_move"));
  expect(textOf(WIKI_PAGE)).not.toContain("search-before-order");
  expect(textOf(WIKI_OF_CUSTOMERS)).toContain("[People look for words, not for places.](wiki-claim:");
});

test("nobody finds a claim on two pages while it moves, however long opening them takes", async () => {
  const person = people(service.store).get("user_ana") as Person;
  const claim = { text: "Doors open at nine." };
  const page = new WikiPage("");
  page.add({ ...claim, status: "supported", evidence: [] });
  const from = addCanvas(service, person, { content: page.toString() }).id;
  const to = addCanvas(service, person, { content: "" }).id;
  // Each preparing of a canvas now takes 20 ms. A move that waited between writing one page and
  // the other would leave a gap wide enough for the poll below.
  const slow = { ...service, prepareCanvas: () => wait(20) };
  // Starts before the move and looks every millisecond. Both pages are read in one synchronous
  // callback, so nothing can be written between the two reads. The text is wrapped in an object
  // because `waitUntil` goes on until it gets something truthy, and an empty text isn't.
  const left = vi.waitUntil(() => textOf(to).includes(claim.text) && { text: textOf(from) }, { interval: 1 });
  await wikiClaimsMove.make(
    { service: slow, person },
    { type: "wiki_claims_move", wiki_reference: { id: from }, target: { id: to }, claims: [claim] },
  );
  expect((await left).text).not.toContain(claim.text);
});

test("a new page joins the wiki that it names, and its claims cite the version that says so", async () => {
  const page = proposed("wiki_claims_upsert", 1);
  const claims = [{ text: "Small teams pay less.", evidence: [{ kind: "canvas", canvas_id: ROLLOUT }] }];
  // The refusal leaves the item open: the same one is accepted on the next line with the wiki that
  // it names itself.
  expect(await decide("accept", page, { claims, wiki_key: "nowhere" })).toMatchObject({ status: 404 });
  const { url } = await decide("accept", page, { claims });
  // The evidence above gives only a canvas id, so the `history_id` was added while the change was
  // made.
  expect(textOf(idIn(url))).toMatch(/history_id: history_/);
  const { data } = await service.as("user_ben").GET("/wiki/pages", { params: { query: { wiki: "sales" } } });
  expect(data?.data[0]).toMatchObject({ id: idIn(url), title: "Prices" });
});

test("a run is asked in the name of whoever accepts it, at any length", async () => {
  // 45 characters twenty times make 900: more than the 255 that a `name` may have, and well within
  // the 100,000 of a follow-up's message.
  const message = "Please add who looks after each opening day. ".repeat(20);
  for (const type of ["automation_run", "run_start", "run_follow_up"]) {
    const { url, detail } = await decide("accept", proposed(type), { message }, "user_ben");
    // Checked before the address, so that a failing run shows the reason for its refusal.
    expect(detail).toBeUndefined();
    // Open at the end, because a follow-up's path goes on with `?chatId=`.
    expect(url).toMatch(/^\/m\/memo_/);
  }
});
