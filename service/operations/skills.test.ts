/*
 * Tests how skills are imported, synced, installed, found and served, through the API of one test
 * service that the whole run shares. Imports come from seeded GitHub folders, from directory
 * listings and from zip files that upload packs in memory. The tests then read the skill back as a
 * canvas, with filesOf fetching its attachments. Some tests change seeded records directly in the
 * store to bring about a new commit or other rights, and those changes stay for the tests after
 * them.
 */
import { strToU8, zipSync } from "fflate";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { SkillInstallSource } from "@/api/types";
import { newFile, storeFile } from "../files/files";
import { canvases } from "../records/canvases";
import { canvasId } from "../seeds/canvas-seed";
import { SUPPORT_REPLY } from "../seeds/skill-sources";
import { githubFolders } from "../skills/github-folders";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const HANDBOOK = "https://github.com/northwind/handbook/tree/main/skills";
/**
 * Written with Windows line ends, so that the import can be seen to turn them into plain ones.
 */
const SKILL = "---\r\nname: Thank-you note\r\ndescription: Thanks people.\r\n---\r\n\r\nBe short.\r\n";

/**
 * Puts success and refusal into one flat result: skill is set after an import, status and detail
 * after a refusal. Tests can thus check either without unpacking the answer.
 */
async function importSkill(body: SkillInstallSource, person = "user_ana") {
  const { data, error } = await service.as(person).POST("/skills/install", { body });
  return { skill: data?.data, status: error?.status_code, detail: error?.detail };
}

/**
 * Packs the texts into a real zip archive, stores it as a file of the given owner and returns the
 * source that points to it. Another owner than the importer lets a test show that files of others
 * can't be imported.
 */
function upload(files: Record<string, string>, owner_id = "user_ana"): SkillInstallSource {
  const entries = Object.entries(files).map(([name, text]) => [name, strToU8(text)] as const);
  const archive = zipSync(Object.fromEntries(entries));
  const file = { organization_id: "org_northwind", owner_id, filename: "skill.zip", size: 0 };
  const record = newFile(service, { ...file, content_type: "application/zip" });
  return { source: "zip_file", file_id: storeFile(service, record, archive).id };
}

/**
 * Maps the name of each attachment to its text, fetched through its signed address. The canvas is
 * read as Ana, so she needs access to it. A canvas without attachments gives an empty object.
 */
async function filesOf(canvas_id: string): Promise<Record<string, string>> {
  const { data } = await service
    .as("user_ana")
    .GET("/canvas/{canvas_id}", { params: { path: { canvas_id } } });
  const files = data?.data.attachments?.map(async ({ name, data }) => {
    const answer = await fetch(data?.file?.signed_url ?? "");
    return [name, await answer.text()];
  });
  return Object.fromEntries(await Promise.all(files ?? []));
}

test("a skill from GitHub comes with its files, knows its source and is its importer's alone", async () => {
  // The address has spaces around it and a slash at its end. Both must be gone from the origin
  // that is stored.
  const { skill } = await importSkill({ source: "github", url: ` ${HANDBOOK}/minutes/ ` });
  expect(skill).toMatchObject({
    title: "Minutes",
    canvas_type: "skill",
    installed: true,
    installer_user_ids: ["user_ana"],
    frontmatter_errors: [],
    external_origins: [
      {
        type: "github_repo_folder",
        origin_url: `${HANDBOOK}/minutes`,
        origin_label: "northwind/handbook",
      },
    ],
  });
  expect(skill?.content).toContain("Begin with what was decided.");
  // SKILL.md itself becomes the content of the canvas, so it isn't among the attachments.
  expect(await filesOf(skill?.id ?? "")).toEqual({
    "examples/weekly-sync.md": expect.stringContaining("14 March"),
  });
  const params = { path: { canvas_id: skill?.id ?? "" } };
  // An import shares nothing by itself, so Ben is refused.
  expect((await service.as("user_ben").GET("/canvas/{canvas_id}", { params })).response.status).toBe(403);
});

test("a packed skill comes out of the folder that it was packed with", async () => {
  // The folder "note" is stripped from the paths. Hidden files such as those under .git and the
  // __MACOSX entries that macOS adds to archives are left out, so one attachment remains.
  const { skill } = await importSkill(
    upload({
      "note/SKILL.md": SKILL,
      "note/examples/short.md": "Thanks!",
      "note/.git/config": "hidden",
      "__MACOSX/note/._SKILL.md": "a note of the system",
    }),
  );
  expect(skill).toMatchObject({ title: "Thank-you note", external_origins: [] });
  expect(skill?.content).toBe(SKILL.replaceAll("\r\n", "\n"));
  expect(await filesOf(skill?.id ?? "")).toEqual({ "examples/short.md": "Thanks!" });
});

test("a listing of the directory becomes a skill that isn't synced", async () => {
  const { skill } = await importSkill({ source: "marketplace", listing_id: "listing_csv-cleaner" });
  expect(skill?.external_origins?.[0]).toMatchObject({ type: "skills_sh_listing" });
  const params = { path: { canvas_id: skill?.id ?? "" } };
  const ana = service.as("user_ana");
  const { data } = await ana.GET("/skills/{canvas_id}/sync", { params });
  expect(data?.data).toMatchObject({ is_syncable: false, update_available: false });
  // The status already says that it can't be synced. Trying it anyway is refused instead of being
  // passed over.
  expect((await ana.POST("/skills/{canvas_id}/sync", { params })).response.status).toBe(422);
});

test("a source without a sound skill is refused with its reason, and leaves nothing behind", async () => {
  // Counted before the refusals, so that the end of the test can show that none of them left a
  // canvas.
  const count = canvases(service.store).list().length;
  // Pairs each source with a part of the reason expected for it. The first address merely begins
  // like one of GitHub: its host goes on after "github.com". Two folders with a SKILL.md each are
  // refused like an archive with none, as neither is the skill's root. The overlong case puts
  // 2,000 lines of 8 characters, 16,000 in all, before the name in the frontmatter.
  const cases: [SkillInstallSource, string][] = [
    [{ source: "github", url: "https://github.com.evil.example/a/b" }, "no address of a folder on GitHub"],
    [{ source: "github", url: "file:///etc/passwd" }, "no address of a folder on GitHub"],
    [{ source: "github", url: `${HANDBOOK}/gone` }, "No folder was found"],
    [{ source: "github", url: `${HANDBOOK}/half-written` }, "A skill needs a description."],
    [{ source: "marketplace", listing_id: "gone" }, "not found"],
    [upload({ "SKILL.md": SKILL }, "user_ben"), "not found"],
    [upload({ "README.md": SKILL }), "There is no SKILL.md"],
    [upload({ "one/SKILL.md": SKILL, "two/SKILL.md": SKILL }), "There is no SKILL.md"],
    [upload({ "SKILL.md": "Be short." }), "doesn't begin with a frontmatter"],
    [upload({ "SKILL.md": "---\nname: a: b\n---\n" }), "can't be read: bad indentation"],
    [upload({ "SKILL.md": "---\n- name\n---\n" }), "it holds no fields"],
    // Whoever lists skills would wait for it.
    [upload({ "SKILL.md": SKILL.replace("name", `${"more: 1\n".repeat(2000)}name`) }), "it is too long"],
    [upload({ "SKILL.md": SKILL, "../SKILL.md": SKILL }), "outside of the skill's folder"],
  ];
  // Imports run one after the other, so a failure belongs to the case at hand.
  for (const [source, reason] of cases) {
    expect((await importSkill(source)).detail).toContain(reason);
  }
  expect(canvases(service.store).list()).toHaveLength(count);
});

test("a sync brings text and files to the state of the source, for those who may write", async () => {
  const params = { path: { canvas_id: SUPPORT_REPLY } };
  const ben = service.as("user_ben");
  // Asks anew at each call, because the status is compared before and after syncs and changes of
  // the source.
  const status = async () => (await ben.GET("/skills/{canvas_id}/sync", { params })).data?.data;
  const sync = async () => (await ben.POST("/skills/{canvas_id}/sync", { params })).response.status;
  // The seeded skill starts out behind its source, so the first sync has something to do.
  expect(await status()).toMatchObject({ is_syncable: true, update_available: true });
  expect(await sync()).toBe(200);
  expect(await status()).toMatchObject({ is_syncable: true, update_available: false });
  expect(service.readCanvas(SUPPORT_REPLY)?.content).toContain("Say first what the customer can do now");
  expect(await filesOf(SUPPORT_REPLY)).toEqual({ "words.md": expect.stringContaining("*team*") });

  const id = "northwind/handbook/tree/main/skills/support-reply";
  const text = "---\nname: Reply\ndescription: Answers.\n---\n\nBe *kind*.\n";
  // Overwrites the seeded folder with another commit, text and set of files, as if somebody had
  // pushed to the repository. The skill is then behind once more.
  githubFolders(service.store).put({
    id,
    commit: "next",
    files: { "SKILL.md": text, "more/words.md": "New" },
  });
  expect(await status()).toMatchObject({ update_available: true });
  // Replaces all grants. Ben could sync until now, but is left with the organisation's viewer
  // level, which no longer suffices, while Rafael becomes the owner.
  canvases(service.store).patch(SUPPORT_REPLY, {
    grants: [
      { grantee_type: "user", grantee_user_id: "user_rafael", permission_level: "owner", source: "direct" },
      { grantee_type: "organization", permission_level: "viewer", source: "direct" },
    ],
  });
  expect(await sync()).toBe(403);
  const rafael = service.as("user_rafael");
  expect((await rafael.POST("/skills/{canvas_id}/sync", { params })).response.status).toBe(200);
  expect(service.readCanvas(SUPPORT_REPLY)?.title).toBe("Reply");
  // Trimmed on both sides, so blank lines at the ends don't decide the test.
  expect(service.readCanvas(SUPPORT_REPLY)?.content.trim()).toBe(text.trim());
  // words.md came with the first sync and is gone from the source now. A sync removes such files
  // and doesn't just add the new ones.
  expect(await filesOf(SUPPORT_REPLY)).toEqual({ "more/words.md": "New" });

  // A folder without a SKILL.md can't be read as a skill. The sync must fail before it touches the
  // text of the last good one.
  githubFolders(service.store).put({ id, commit: "faulty", files: {} });
  expect((await rafael.POST("/skills/{canvas_id}/sync", { params })).response.status).toBe(422);
  expect(service.readCanvas(SUPPORT_REPLY)?.content.trim()).toBe(text.trim());
});

test("people install what is shared with them, and admins for everybody", async () => {
  const skill = canvasId("skilltone");
  const params = { path: { canvas_id: skill } };
  const mila = service.as("user_mila");
  // Looks for the skill in Mila's list of installed skills, and gives undefined if it isn't there.
  const installed = async () => {
    const query = { canvas_type: ["skill" as const], installed: true, size: 100 };
    const { data } = await mila.GET("/canvas/", { params: { query } });
    return data?.data.find(({ id }) => id === skill);
  };
  expect(await installed()).toBeUndefined();
  await mila.POST("/skills/{canvas_id}/install", { params });
  // Installing twice is intended: the count must stay at 1.
  await mila.POST("/skills/{canvas_id}/install", { params });
  expect(await installed()).toMatchObject({ installed: true, install_count: 1, force_installed: false });
  await mila.DELETE("/skills/{canvas_id}/install", { params });
  expect(await installed()).toBeUndefined();

  const forAll = { params, body: { force_installed: true } };
  // Setting a skill for everybody takes an admin. Mila is refused, and the same request from Ana
  // goes through.
  expect((await mila.POST("/canvas/{canvas_id}/admin_update", forAll)).response.status).toBe(403);
  await service.as("user_ana").POST("/canvas/{canvas_id}/admin_update", forAll);
  // A skill set for everybody appears in the list of installed ones, although Mila's own installed
  // mark stays false. The two marks are kept apart.
  expect(await installed()).toMatchObject({ installed: false, force_installed: true });

  // Installing needs access to the skill, and this one isn't shared with Mila.
  const closed = { path: { canvas_id: canvasId("skillownnotes") } };
  expect((await mila.POST("/skills/{canvas_id}/install", { params: closed })).response.status).toBe(403);
});

test("the catalogue and the directory know what somebody has, until it is uninstalled", async () => {
  const leila = service.as("user_leila");
  // The catalogue is grouped into collections, so they are flattened before the search by name.
  const recommended = async () => {
    const { data } = await leila.GET("/skills/catalog");
    return data?.data.collections.flatMap(({ skills }) => skills).find(({ name }) => name === "api-review");
  };
  const listed = async () => {
    const query = { q: "data clean", limit: 5 };
    return (await leila.GET("/skills/marketplace/search", { params: { query } })).data?.data;
  };
  const found = await recommended();
  expect(found).toMatchObject({ installed: false, description: expect.stringContaining("plan of an API") });
  // Imports from the very address that the catalogue offers, which is how the entry can be
  // recognised as installed afterwards.
  const url = found?.github_install_url ?? "";
  const { skill } = await importSkill({ source: "github", url }, "user_leila");
  // No separate install request was made: the import installs the skill for its importer.
  expect(await recommended()).toMatchObject({ installed: true });
  await leila.DELETE("/skills/{canvas_id}/install", { params: { path: { canvas_id: skill?.id ?? "" } } });
  expect(await recommended()).toMatchObject({ installed: false });

  // toMatchObject also compares the length of arrays, so the search must find exactly this one
  // listing.
  expect(await listed()).toMatchObject([{ listing_id: "listing_csv-cleaner", installed: false }]);
  await importSkill({ source: "marketplace", listing_id: "listing_csv-cleaner" }, "user_leila");
  expect(await listed()).toMatchObject([{ installed: true }]);
});

test("a built-in skill serves the files that it names, and no others", async () => {
  const ana = service.as("user_ana");
  const read = (file_path: string) =>
    ana.GET("/skills/builtin/{skill_dir}/files/{file_path}", {
      params: { path: { skill_dir: "meeting-summary", file_path } },
    });
  const { data } = await ana.GET("/skills/builtin");
  // The loop takes the files of the first built-in skill, while read asks in the folder
  // "meeting-summary". The two have to be the same skill.
  for (const { path } of data?.data[0]?.files ?? []) {
    // One word character is enough to show that a file isn't blank, whatever its text says.
    expect((await read(path)).data?.data).toMatchObject({ content: expect.stringMatching(/\w/) });
  }
  // A path that climbs into another skill, a name that plain JavaScript objects inherit, a folder
  // instead of a file, and an absolute path. None of them is a file that the skill names, so each
  // gives a 404.
  for (const path of ["../plain-words/SKILL.md", "constructor", "examples", "/etc/passwd"]) {
    expect((await read(path)).response.status).toBe(404);
  }
});
