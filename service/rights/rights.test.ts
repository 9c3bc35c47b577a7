/*
 * These tests check who can reach canvases, chats, files and automation policies, against one real
 * store in a temporary folder. The records are sown once, and the tables then name people by
 * handle, which `who` turns into a person or, for "nobody", into undefined. The tests share that
 * store and run in order: the file tests leave places behind, and the last one removes the canvas
 * "linked", which earlier tables still need.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { AccessLevel, GranteeType, PermissionLevel, SystemRestriction } from "@/api/types";
import { files, type StoredFile } from "../files/files";
import { automationRuns } from "../records/automation-runs";
import { canvasAttachments } from "../records/canvas-attachments";
import { type CanvasRecord, canvases } from "../records/canvases";
import { chats, newChat } from "../records/chats";
import { addPlace } from "../records/file-places";
import { type FolderRecord, folders } from "../records/folders";
import { creatorGrant, type Grant } from "../records/grants";
import { groups, newGroup } from "../records/groups";
import { newPerson, type Person, people } from "../records/people";
import { storePolicy } from "../records/restrictions";
import { openStore, type Store } from "../store/store";
import { checkPolicyChange } from "./automation-policy";
import { moveInto } from "./canvases-and-folders";
import { canOpenChat, canRemoveChat, canWriteFor } from "./chats";
import { canOpenFile } from "./files";
import { canOpen, isMember, levelOf } from "./levels";
import { readerInChat } from "./reader-in-chat";
import { showFilesNamedIn } from "./show-files";

const NOW = "2027-01-01T09:00:00.000Z";
/**
 * Expected lists of readers stand in this order, because they come from filtering this array.
 * "nobody" never gets a record, so it plays the visitor without an account.
 */
const ALL = ["ana", "ben", "mila", "noah", "gone", "zoe", "nobody"] as const;
type Handle = (typeof ALL)[number];

const folder = mkdtempSync(join(tmpdir(), "korvel-rights-"));
let store: Store;

const who = (handle: Handle): Person | undefined => people(store).get(handle);
/**
 * The id counts as a group's only for "group". Grants to the organisation, the admins or the
 * public leave it out, so their user id stays undefined.
 */
const grant = (grantee_type: GranteeType, permission_level: PermissionLevel, id?: string): Grant => ({
  grantee_type,
  permission_level,
  source: "direct",
  ...(grantee_type === "group" ? { grantee_group_id: id } : { grantee_user_id: id }),
});
/**
 * The grants come after `...more`, so those passed in are added to the creator's own and don't
 * replace it.
 */
const sowFolder = (id: string, creator: Handle, more: Partial<FolderRecord>) =>
  folders(store).put({
    id,
    organization_id: "north",
    name: id,
    parent_id: null,
    inherit_parent_permissions: true,
    icon: null,
    icon_file_id: null,
    description: null,
    synthesis_auto_enabled_at: null,
    synthesis_custom_instructions: null,
    created_at: NOW,
    updated_at: NOW,
    ...more,
    grants: [creatorGrant(creator), ...(more.grants ?? [])],
  });
const sowCanvas = (id: string, creator: Handle, more: Partial<CanvasRecord> = {}) =>
  canvases(store).put({
    id,
    organization_id: "north",
    canvas_type: "default",
    title: id,
    icon: null,
    icon_file_id: null,
    folder_id: null,
    creator_id: creator,
    content: "",
    created_at: NOW,
    updated_at: NOW,
    ...more,
    grants: [creatorGrant(creator), ...(more.grants ?? [])],
  });

// Ana and Ben make things, Mila is an admin, Noah belongs to a group, "gone" was disabled, Zoe works elsewhere.
beforeAll(() => {
  // Opened here and not on loading, so `who` and the sowing helpers work only once this hook has
  // begun.
  store = openStore(folder);
  for (const id of ["ana", "ben", "noah"]) people(store).put(newPerson(id, "north"));
  people(store).put({ ...newPerson("mila", "north"), role: "admin" });
  people(store).put({ ...newPerson("gone", "north"), status: "disabled" });
  // Zoe is an admin too, but of another organisation: "the admins'" must open for Mila and not for
  // her.
  people(store).put({ ...newPerson("zoe", "south"), role: "admin" });
  // "gone" is in the group as well, so the tables show that a disabled member gets nothing through
  // it, while Noah does.
  groups(store).put({ ...newGroup("writers", "north", "Writers"), member_ids: ["noah", "gone"] });

  sowFolder("team", "ben", { grants: [grant("group", "editor", "writers")] });
  // Inherits from "team": a canvas in here is Ana's as its creator, Ben's as owner of the parent,
  // and open to Noah as an editor through the group.
  sowFolder("team/inner", "ana", { parent_id: "team" });
  // The same parent without inheritance, so neither Ben nor the writers get in from above.
  sowFolder("team/closed", "ana", { parent_id: "team", inherit_parent_permissions: false });
  // A request names the level asked for, but gives none: Noah asked to be owner and is still
  // missing from the expected readers.
  sowCanvas("private", "ana", { grants: [grant("request_access", "owner", "noah")] });
  sowCanvas("everybody's", "ana", { grants: [grant("organization", "viewer")] });
  sowCanvas("the admins'", "ana", { grants: [grant("admins", "editor")] });
  // Ben is reached by both grants, viewer and editor, and the higher one has to win.
  sowCanvas("two levels", "ana", {
    grants: [grant("organization", "viewer"), grant("user", "editor", "ben")],
  });
  // Ben is named besides the public link, which makes him a member here, whereas Mila and Noah
  // only have the link.
  sowCanvas("linked", "ana", { grants: [grant("public", "viewer"), grant("user", "viewer", "ben")] });
  sowCanvas("in inner", "ana", { folder_id: "team/inner" });
  sowCanvas("in closed", "ana", { folder_id: "team/closed" });
  // Ben owns the folder, yet is expected to be just an editor here, unlike in "in inner": having
  // moved the canvas himself doesn't make him its owner.
  sowCanvas("moved by ben", "ana", { folder_id: "team", moved_by: "ben" });
  // One run is guided by Ben, the other by nobody. The second is closed by its policy, not by who
  // guided it.
  for (const [id, guided_by] of [["guided run", ["ben"]] as const, ["closed run", []] as const]) {
    sowCanvas(id, "ana", { canvas_type: "workflow_run" });
    const run = { canvas_id: id, chat_id: "", automation_id: `automation of ${id}`, invoked_by: null };
    automationRuns(store).put({ id, ...run, guided_by, created_at: NOW });
  }
  const closed = { version: 1, default_access: "no_access", system_overrides: [] } as const;
  // The policy is found by the automation's id, so this text has to match the one built for
  // "closed run" in the loop. The overrides are given again because `as const` made the first
  // array readonly.
  storePolicy(store, "automation of closed run", { ...closed, system_overrides: [] });
});
// The store is closed before its folder goes, so that nothing still works on files being deleted.
afterAll(() => {
  store.close();
  rmSync(folder, { recursive: true });
});

// A handle left out of a row must have no level at all, so each row also says who is kept out.
test.each<[string, Partial<Record<Handle, PermissionLevel>>]>([
  ["private", { ana: "owner" }],
  ["everybody's", { ana: "owner", ben: "viewer", mila: "viewer", noah: "viewer" }],
  ["the admins'", { ana: "owner", mila: "editor" }],
  ["two levels", { ana: "owner", ben: "editor", mila: "viewer", noah: "viewer" }],
  [
    "linked",
    {
      ana: "owner",
      ben: "viewer",
      mila: "viewer",
      noah: "viewer",
      gone: "viewer",
      zoe: "viewer",
      nobody: "viewer",
    },
  ],
  ["in inner", { ana: "owner", ben: "owner", noah: "editor" }],
  ["in closed", { ana: "owner" }],
  ["moved by ben", { ana: "owner", ben: "editor", noah: "editor" }],
])("the canvas %s is open to %j", (id, expected) => {
  const canvas = canvases(store).get(id);
  if (!canvas) throw new Error(id);
  const levels = ALL.map((handle) => [handle, levelOf(store, who(handle), canvas)]);
  // Handles without a level are dropped before comparing, which lets the rows name only those who
  // have one.
  expect(Object.fromEntries(levels.filter(([, level]) => level))).toEqual(expected);
});

// Having started a chat isn't enough: beside "private" Ben is missing from his own chat's readers,
// since he can't open the canvas.
test.each<[string, boolean, Handle[]]>([
  ["everybody's", true, ["ana", "ben", "mila", "noah"]],
  ["everybody's", false, ["ben"]],
  // Whoever only has the link is no reader of what stands beside the text.
  ["linked", true, ["ana", "ben"]],
  ["private", true, ["ana"]],
])("Ben's chat beside the canvas %s, shared: %s, is open to %j", (canvas_id, is_shared, expected) => {
  const chat = newChat({ canvas_id, creator_id: "ben", created_at: NOW, is_shared });
  expect(ALL.filter((handle) => canOpenChat(store, who(handle), chat))).toEqual(expected);
});

test("the assistant writes, and others' chats go, only for those who may change the canvas", () => {
  // Noah starts the chat although he is only a viewer of the canvas, which separates what follows
  // from the chat from what follows from the canvas.
  const chat = newChat({ canvas_id: "two levels", creator_id: "noah", created_at: NOW, is_shared: true });
  const colleagues = [who("ana"), who("ben"), who("mila"), who("noah")];
  const allowed = (may: (person: Person) => boolean) =>
    colleagues.flatMap((person) => (person && may(person) ? person.id : []));
  // Noah's own chat doesn't let the assistant write for him, because a viewer can't change the
  // canvas.
  expect(allowed((person) => canWriteFor(store, person, chat))).toEqual(["ana", "ben"]);
  // Read-only mode stops even the canvas's owner.
  expect(allowed((person) => canWriteFor(store, person, { ...chat, mode: "read_only" }))).toEqual([]);
  // Noah may remove the chat as its creator, Ana and Ben because they may change the canvas. Mila,
  // a viewer and no creator, may not.
  expect(allowed((person) => canRemoveChat(store, person, chat))).toEqual(["ana", "ben", "noah"]);
});

// The third column is the target folder, with null for none. In the last row Ben fails at the
// target: "team/closed" inherits nothing, so he has no rights there.
test.each<[Handle, string, string | null, boolean]>([
  ["ana", "private", "team/inner", true],
  // Everybody who writes there could read it.
  ["ben", "two levels", "team", false],
  // Nobody but Ana could find it any more.
  ["noah", "in inner", null, false],
  ["noah", "in inner", "team", true],
  ["ben", "in inner", "team", true],
  ["ben", "moved by ben", "team/closed", false],
])("%s moves the canvas “%s” into the folder %s: %s", (handle, id, folderId, isAllowed) => {
  const person = who(handle);
  const canvas = canvases(store).get(id);
  if (!person || !canvas) throw new Error(id);
  // Kept as a function because `toThrow` has to make the call itself to catch the error.
  const move = () => moveInto(store, person, canvas, folderId);
  if (isAllowed) expect(move).not.toThrow();
  else expect(move).toThrow();
});

// With Ben among the speakers "private" drops out, as he can't open it, while "in inner" stays
// because he owns the folder above. Instructions he wrote narrow the reader just as much, though
// he never speaks.
test.each<[string, string, Handle[], string[]]>([
  ["by themselves", "two levels", [], ["private", "everybody's", "two levels", "in inner"]],
  ["when Ben has a say", "two levels", ["ben"], ["everybody's", "two levels", "in inner"]],
  ["in a run whose instructions Ben wrote", "guided run", [], ["everybody's", "two levels", "in inner"]],
  ["in a run that has no access", "closed run", [], []],
])("%s, the assistant opens for Ana beside “%s”, with %j: %j", (_, canvas_id, speakers, expected) => {
  const ana = who("ana");
  if (!ana) throw new Error("Ana isn't there");
  const chat = newChat({ canvas_id, creator_id: "ana", created_at: NOW });
  // Ana always speaks, being the one who asks; the row adds the others.
  const reader = readerInChat(store, chat, ana, { speakers: ["ana", ...speakers] });
  const found = ["private", "everybody's", "two levels", "in inner"].filter((id) => {
    const canvas = canvases(store).get(id);
    return canvas && canOpen(store, reader, canvas) && isMember(store, reader, canvas);
  });
  expect(found).toEqual(expected);
  // It always works in its own chat, and never takes up what else is Ana's alone.
  expect(canWriteFor(store, reader, chat)).toBe(true);
  const own = newChat({ canvas_id: "two levels", creator_id: "ana", created_at: NOW });
  // The reader may be Ana's own record, the very same object. Only then does it open her other
  // chat, which isn't shared; a narrowed reader is kept to the chat it works in.
  expect([canOpenChat(store, reader, chat), canOpenChat(store, reader, own)]).toEqual([true, reader === ana]);
});

/**
 * The second level applies to one channel alone and may differ from the app's. Without it there is
 * no override.
 */
const slack = (access: AccessLevel, channel?: AccessLevel): SystemRestriction => ({
  system: "slack",
  access,
  resource_overrides: channel ? [{ resource_type: "channel", resource_id: "launch", access: channel }] : [],
});

// The last column says whether the change widens access anywhere, even in a single channel of a
// closed app. Forgetting Slack falls back to the default of no access and so narrows, but
// forgetting the entry for secrets counts as opening.
test.each<[string, SystemRestriction[], SystemRestriction[], boolean]>([
  ["opens an app", [], [slack("read_only")], true],
  ["opens one channel", [slack("no_access")], [slack("no_access", "read_only")], true],
  ["opens a closed channel", [slack("full_access", "no_access")], [slack("full_access")], true],
  ["allows one action more", [slack(["read"])], [slack(["read", "post"])], true],
  ["allows one action less", [slack(["read", "post"])], [slack(["read"])], false],
  ["closes a channel", [slack("full_access")], [slack("full_access", "no_access")], false],
  ["forgets an app", [slack("full_access", "read_only")], [], false],
  [
    "forgets what closed the secrets",
    [{ system: "secrets", access: "no_access", resource_overrides: [] }],
    [],
    true,
  ],
])("only the creator %s in an automation that runs as them", (_, before, after, isOpening) => {
  const policy = (system_overrides: SystemRestriction[]) =>
    ({ version: 1, default_access: "no_access", system_overrides }) as const;
  // Returns a function, so each combination of person and account can be tried with or without an
  // error.
  const change = (handle: Handle, run_as_user_id: string | null) => () =>
    checkPolicyChange(
      who(handle) as Person,
      { creator_id: "ana" },
      { run_as_user_id },
      policy(before),
      policy(after),
    );
  expect(change("ana", "ana")).not.toThrow();
  // With nobody's account behind the automation, Ben may make any of these changes, widening ones
  // too.
  expect(change("ben", null)).not.toThrow();
  // Ben is refused only if the change widens what runs as Ana; he may still narrow it.
  if (isOpening) expect(change("ben", "ana")).toThrow("runs as its creator");
  else expect(change("ben", "ana")).not.toThrow();
});

/**
 * "file_" and 26 lower-case letters or digits: `showFilesNamedIn` finds no id of another shape.
 */
const FILE = "file_01h455vb4pex5vsknk084sn02q";

/**
 * The file and its readers are looked up anew on each call, so the tests can ask again after every
 * change.
 */
function readersOfFile(): Handle[] {
  const file = files(store).get(FILE);
  return ALL.filter((handle) => file && canOpenFile(store, who(handle), file));
}

function benUploads(): void {
  files(store).put({ id: FILE, organization_id: "north", owner_id: "ben" } as StoredFile);
}

test("a file is open where it was put: in a text, beside it, in a chat", () => {
  benUploads();
  expect(readersOfFile()).toEqual(["ben"]);
  // Beside the text, the file opens for members only: Ana and Ben, but not those who just have the
  // link.
  const attachment = { id: "attached", canvas_id: "linked", file_id: FILE, name: "", author_id: "ben" };
  canvasAttachments(store).put({ ...attachment, version: 1, created_at: NOW, updated_at: NOW });
  expect(readersOfFile()).toEqual(["ana", "ben"]);
  canvasAttachments(store).remove("attached");
  expect(readersOfFile()).toEqual(["ben"]);

  // The chat isn't shared, so it opens the file for Noah alone, not for all readers of
  // "everybody's".
  const chat = chats(store).put(newChat({ canvas_id: "everybody's", creator_id: "noah", created_at: NOW }));
  addPlace(store, FILE, { kind: "chat", id: chat.id });
  expect(readersOfFile()).toEqual(["ben", "noah"]);
  chats(store).remove(chat.id);
  // This is the same canvas as for the attachment, but in its text the file is open to whoever can
  // read it, even without an account.
  addPlace(store, FILE, { kind: "text", id: "linked" });
  expect(readersOfFile()).toEqual(["ana", "ben", "mila", "noah", "gone", "zoe", "nobody"]);
});

test("writing a file's id into a canvas opens the file only if its writer could open it", () => {
  // The id stands between bytes that aren't text, as in a binary edit. Latin-1 turns each
  // character into exactly one byte.
  const edit = Buffer.from(`\x01\x07src\x77\x2f/files/${FILE}/view\x00`, "latin1");
  const write = (handle: Handle, canvas: string) => {
    const person = who(handle);
    if (person) showFilesNamedIn(store, edit, person, { kind: "text", id: canvas });
  };
  // The file still has a place in this canvas from the test before, which would leave it open to
  // everybody.
  canvases(store).remove("linked");
  benUploads();
  sowCanvas("Zoe's", "zoe", { organization_id: "south" });
  write("zoe", "Zoe's");
  write("noah", "everybody's");
  // Neither Zoe nor Noah could open the file when they wrote its id, so both edits changed
  // nothing.
  expect(readersOfFile()).toEqual(["ben"]);
  write("ben", "in inner");
  expect(readersOfFile()).toEqual(["ana", "ben", "noah"]);
  // The same edit that had no effect before works now, because Ben's edit has made Noah a reader.
  // It brings in Mila through the organisation, but not Zoe.
  write("noah", "everybody's");
  expect(readersOfFile()).toEqual(["ana", "ben", "mila", "noah"]);
});
