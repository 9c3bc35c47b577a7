/*
 * Runs the scan and the packing of local skills against real files in a temporary home folder. The
 * helpers write files and links below that home, scan it, and unzip an archive back into text by
 * file name. The tests cover which folders count as skills, how shared ones merge, which scan's
 * ids stay valid, and what happens when a folder changes between the scan and the packing.
 */
import {
  mkdirSync,
  mkdtempSync,
  realpathSync,
  rmSync,
  symlinkSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { strFromU8, unzipSync } from "fflate";
import { afterEach, beforeEach, expect, test } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { LocalSkills } from "./local-skills";
import { mergeSkillCandidates, type ScannedSkill } from "./skill-folders";

let home: string;
beforeEach(() => {
  // The system's temporary folder can itself lie behind a link, as on macOS. Resolving it keeps
  // the home in the same form as the canonical paths that a scan yields.
  home = realpathSync(mkdtempSync(join(tmpdir(), "korvel-skills-")));
});
afterEach(() => rmSync(home, { recursive: true }));

/**
 * Without a text the file holds its own relative path, so that its contents tell where they came
 * from. The absolute path is returned for tests that change or link to the file later.
 */
function write(path: string, text = path): string {
  const file = join(home, path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, text);
  return file;
}

/**
 * The target needn't exist, which lets a test make a broken link.
 */
function link(path: string, target: string): void {
  mkdirSync(dirname(join(home, path)), { recursive: true });
  symlinkSync(join(home, target), join(home, path));
}

/**
 * `first` is an empty string when the scan finds nothing.
 */
async function scan() {
  const skills = new LocalSkills({ home, system: "macos", log: recordingLog() });
  const { candidates } = await skills.scanLocalSkills();
  return { skills, candidates, first: candidates[0]?.id ?? "" };
}

/**
 * Throws on a failed answer, so that a test shows the packing error itself and not a mismatch of
 * files.
 */
async function filesOf(skills: LocalSkills, id: string): Promise<Record<string, string>> {
  const answer = await skills.packageLocalSkill(id);
  if (!answer.success) throw new Error(answer.error);
  const files = Object.entries(unzipSync(answer.content));
  return Object.fromEntries(files.map(([name, bytes]) => [name, strFromU8(bytes)]));
}

test("a skill that several assistants share is one, packed without hidden files and links", async () => {
  write(".agents/skills/Review/SKILL.md", "Read twice");
  write(".agents/skills/Review/steps/one.md", "1");
  write(".agents/skills/Review/.env", "secret");
  write(".agents/skills/Review/.git/config");
  write("passwords.txt");
  link(".agents/skills/Review/notes.txt", "passwords.txt");
  // Both paths resolve to one folder, so they merge. The name comes from the link, since
  // `claude_code` has the lower priority number. The size is 10 bytes of "Read twice" and 1 of
  // "1", which makes 11.
  link(".claude/skills/review-code", ".agents/skills/Review");
  write(".codex/skills/draft/SKILL.md");
  write(".codex/skills/.system/SKILL.md");
  write(".codex/skills/no-skill/README.md");
  // The folder is real but its SKILL.md is a link, so it isn't taken for a skill. The broken link
  // below fails earlier, when its path is resolved.
  link(".codex/skills/linked/SKILL.md", "passwords.txt");
  link(".codex/skills/broken", "nowhere");

  const { skills, candidates } = await scan();
  expect(candidates).toMatchObject([
    { folderName: "draft", sources: ["codex"], displayPaths: ["~/.codex/skills/draft"] },
    {
      folderName: "review-code",
      sources: ["claude_code", "agent_skills"],
      displayPaths: ["~/.claude/skills/review-code", "~/.agents/skills/Review"],
      fileCount: 2,
      totalBytes: 11,
    },
  ]);
  const [, review] = candidates;
  expect(await filesOf(skills, review?.id ?? "")).toEqual({ "SKILL.md": "Read twice", "steps/one.md": "1" });
  expect(await skills.packageLocalSkill(review?.id ?? "")).toMatchObject({ filename: "review-code.zip" });
});

test("paths that differ only in their letters' case are one skill on Windows alone", () => {
  // Holds just the fields that merging reads, hence the cast.
  const at = (canonicalPath: string, priority: number) =>
    ({ canonicalPath, priority, candidate: { folderName: "a", sources: [], displayPaths: [] } }) as never;
  // The second has the lower priority number, so its path is the one kept although it comes later.
  const skills: ScannedSkill[] = [at("/Home/Skills/a", 2), at("/home/skills/A", 0)];
  expect(mergeSkillCandidates(skills, true)).toMatchObject([{ canonicalPath: "/home/skills/A" }]);
  expect(mergeSkillCandidates(skills)).toHaveLength(2);
});

test("only what the latest scan found can be packed", async () => {
  write(".claude/skills/review/SKILL.md");
  const { skills, first } = await scan();
  // Both calls take their scan numbers before either finishes, so the second is the latest
  // whichever ends first. Each scan hands out new ids, which makes those of the older one unknown.
  const [older, newer] = await Promise.all([skills.scanLocalSkills(), skills.scanLocalSkills()]);
  const gone = { success: false, error: "Local skill was not found. Try scanning again." };
  expect(await skills.packageLocalSkill(first)).toEqual(gone);
  expect(await skills.packageLocalSkill(older.candidates[0]?.id ?? "")).toEqual(gone);
  expect(await skills.packageLocalSkill(newer.candidates[0]?.id ?? "")).toMatchObject({ success: true });
});

test.each([
  {
    change: "lost its SKILL.md",
    make: (folder: string) => rmSync(join(folder, "SKILL.md")),
    error: "SKILL.md was not found.",
  },
  {
    change: "lost a file",
    // SKILL.md is still there, so packing gets as far as checking each file and passes on the
    // system's own error.
    make: (folder: string) => rmSync(join(folder, "steps/one.md")),
    error: expect.stringContaining("ENOENT"),
  },
  {
    change: "links to a file elsewhere",
    make(folder: string) {
      rmSync(join(folder, "steps/one.md"));
      symlinkSync(write("passwords.txt"), join(folder, "steps/one.md"));
    },
    error: '"steps/one.md" has changed. Try scanning again.',
  },
  {
    change: "links to a folder elsewhere",
    make(folder: string) {
      rmSync(join(folder, "steps"), { recursive: true });
      // The file at the end of this path is a regular one, so its status alone reveals nothing. It
      // is the resolved path that no longer equals the scanned one.
      symlinkSync(dirname(write("private/one.md")), join(folder, "steps"));
    },
    error: '"steps/one.md" has changed. Try scanning again.',
  },
  {
    change: "has grown too large",
    // Truncating to a greater length extends the file. This is one byte over the 100,000,000
    // allowed, before SKILL.md is even counted.
    make: (folder: string) => truncateSync(join(folder, "steps/one.md"), 100_000_001),
    error: "This skill is larger than 100 MB.",
  },
])("a skill that $change since the scan isn't packed", async ({ make, error }) => {
  const skill = dirname(write(".claude/skills/review/SKILL.md"));
  write(".claude/skills/review/steps/one.md");
  const { skills, first } = await scan();
  // Must come after the scan: the point is that the list of files it kept is out of date.
  make(skill);
  expect(await skills.packageLocalSkill(first)).toEqual({ success: false, error });
});
