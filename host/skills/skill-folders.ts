/*
 * Finds the skill folders of each assistant under the home folder and lists the files that belong
 * to them. A source's entries are resolved to canonical paths, checked for a regular SKILL.md, and
 * then walked for files and sizes. Merging works on those canonical paths, so that one folder
 * reached from several sources becomes a single candidate naming them all. A folder that can't be
 * read is logged and left out, and the rest of the scan goes on.
 */
import { randomUUID } from "node:crypto";
import { lstat, readdir, realpath } from "node:fs/promises";
import { isAbsolute, join, normalize, relative, sep } from "node:path";
import type { Log } from "@/host/logging/log";
import type { LocalSkillCandidate, LocalSkillSource } from "@/shared/bridge/payloads/skills";

interface SkillSource {
  readonly source: LocalSkillSource;
  /** The lower one's files are taken when several sources lead to one folder. */
  readonly priority: number;
  /** Under the home folder. */
  readonly folders: readonly string[];
}

/** Where coding assistants keep their skills. */
export const localSkillSources: readonly SkillSource[] = [
  { source: "claude_code", priority: 0, folders: [".claude", "skills"] },
  { source: "codex", priority: 1, folders: [".codex", "skills"] },
  { source: "agent_skills", priority: 2, folders: [".agents", "skills"] },
];

export interface SkillFile {
  readonly absolutePath: string;
  /** Within the skill's folder, its parts joined by "/" on every system. */
  readonly archivePath: string;
  /** Bytes. */
  readonly size: number;
}

export interface ScannedSkill {
  readonly candidate: LocalSkillCandidate;
  /** Without links on the way. */
  readonly canonicalPath: string;
  readonly priority: number;
  /**
   * Their absolute paths start from `canonicalPath`, so a later check can resolve a path again and
   * expect no difference.
   */
  readonly files: readonly SkillFile[];
}

/** The skills of one assistant. None when its folder isn't there, as on most machines. */
export async function scanSkillSource(
  { source, priority, folders }: SkillSource,
  home: string,
  log: Log,
): Promise<ScannedSkill[]> {
  const rootPath = join(home, ...folders);
  const entries = await readdir(rootPath, { withFileTypes: true }).catch((error) => {
    log.debug("local skill source root unavailable", { source, rootPath, code: error.code });
  });
  // The handler above logs and yields undefined, which stands for a root that couldn't be read. An
  // empty root gives an empty array and goes on.
  if (!entries) return [];
  log.debug("local skill source root scanned", { source, rootPath, entryCount: entries.length });
  const found: ScannedSkill[] = [];
  for (const entry of entries.sort(byName)) {
    // A directory entry describes a link itself and not its target, so links are let through here.
    // Whether one leads to a skill is settled below, on the resolved path.
    if (isHidden(entry) || !(entry.isDirectory() || entry.isSymbolicLink())) continue;
    const path = join(rootPath, entry.name);
    const displayPath = displayPathOf(path, home);
    const canonicalPath = await realpath(path).catch((error) => {
      log.warn("local skill candidate unreadable", { source, displayPath, code: error.code });
    });
    if (canonicalPath === undefined || !(await isSkillFolder(canonicalPath))) continue;
    // A failure inside one skill, such as an unreadable subfolder, costs that skill alone and not
    // the others of the source.
    try {
      const files = await listSkillFiles(canonicalPath);
      const totalBytes = sizeOf(files);
      const fileCount = files.length;
      const facts = { source, displayPath, canonicalPath, fileCount, totalBytes };
      log.debug("local skill candidate discovered", facts);
      // The id is random and new on each scan, so it can't be used to recognise a folder from one
      // scan to the next. The name is that of the entry, which for a link may differ from the
      // folder it leads to.
      const candidate = {
        id: randomUUID(),
        folderName: entry.name,
        sources: [source],
        displayPaths: [displayPath],
        fileCount,
        totalBytes,
      };
      found.push({ candidate, canonicalPath, priority, files });
    } catch (error) {
      log.warn("local skill candidate scan failed", { source, displayPath, canonicalPath, error });
    }
  }
  return found;
}

/** A link of that name makes no skill: what it leads to may be anything. */
export async function isSkillFolder(folder: string): Promise<boolean> {
  // `lstat` doesn't follow a link, unlike `stat`. A missing or unreadable file counts as no skill
  // rather than as an error.
  const status = await lstat(join(folder, "SKILL.md")).catch(() => undefined);
  return status?.isFile() ?? false;
}

/** Everything in the folder but hidden files and links. */
async function listSkillFiles(folder: string, parent = ""): Promise<SkillFile[]> {
  const files: SkillFile[] = [];
  const entries = await readdir(folder, { withFileTypes: true });
  for (const entry of entries.sort(byName)) {
    if (isHidden(entry)) continue;
    const absolutePath = join(folder, entry.name);
    const archivePath = parent + entry.name;
    // The prefix grows with each level: "steps" is walked with the parent "steps/", so its
    // "one.md" becomes "steps/one.md". A link is neither a directory nor a file by its entry, and
    // so falls through both branches.
    if (entry.isDirectory()) files.push(...(await listSkillFiles(absolutePath, `${archivePath}/`)));
    else if (entry.isFile()) {
      files.push({ absolutePath, archivePath, size: (await lstat(absolutePath)).size });
    }
  }
  return files;
}

/** Makes one skill of those that lie in the same folder. */
export function mergeSkillCandidates(skills: readonly ScannedSkill[], ignoresCase = false): ScannedSkill[] {
  const merged = new Map<string, ScannedSkill>();
  for (const skill of skills) {
    const path = normalize(skill.canonicalPath);
    // Lower case serves only for comparing. The merged skill keeps its path as it was found.
    const key = ignoresCase ? path.toLowerCase() : path;
    const earlier = merged.get(key);
    // With three sources for one folder, the third is merged into the result of the first two.
    merged.set(key, earlier ? mergeTwo(earlier, skill) : skill);
  }
  return [...merged.values()].sort((a, b) => a.candidate.folderName.localeCompare(b.candidate.folderName));
}

function mergeTwo(earlier: ScannedSkill, later: ScannedSkill): ScannedSkill {
  // On equal priority the earlier one stays.
  const kept = later.priority < earlier.priority ? later : earlier;
  // A set drops repeats and keeps the order of first appearance, so the earlier skill's values
  // come first even when the later one is kept.
  const union = <T>(of: (candidate: LocalSkillCandidate) => readonly T[]) => [
    ...new Set([...of(earlier.candidate), ...of(later.candidate)]),
  ];
  const sources = union((candidate) => candidate.sources);
  const displayPaths = union((candidate) => candidate.displayPaths);
  // Id, folder name, files and sizes all come from the kept skill. Only the sources and the
  // display paths are joined.
  return { ...kept, candidate: { ...kept.candidate, sources, displayPaths } };
}

export function sizeOf(files: readonly { readonly size: number }[]): number {
  return files.reduce((total, { size }) => total + size, 0);
}

/**
 * With the home "/home/a", the path "/home/a/.codex/skills/draft" is shown as
 * "~/.codex/skills/draft". Outside the home the path is shown whole. The separator is part of the
 * test because a folder inside may have a name that merely begins with two dots, and on Windows a
 * path on another drive stays absolute.
 */
function displayPathOf(path: string, home: string): string {
  const inside = relative(home, path);
  const isOutside = inside === ".." || inside.startsWith(`..${sep}`) || isAbsolute(inside);
  return isOutside ? path : join("~", inside);
}

const byName = (a: { name: string }, b: { name: string }) => a.name.localeCompare(b.name);
const isHidden = ({ name }: { name: string }) => name.startsWith(".");
