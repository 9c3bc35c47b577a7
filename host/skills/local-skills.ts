import { lstat, readFile, realpath } from "node:fs/promises";
import { promisify } from "node:util";
import { type AsyncZippable, zip } from "fflate";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { LocalSkillCandidate, PackagedSkill } from "@/shared/bridge/payloads/skills";
import {
  isSkillFolder,
  localSkillSources,
  mergeSkillCandidates,
  type ScannedSkill,
  type SkillFile,
  scanSkillSource,
  sizeOf,
} from "./skill-folders";

/** An archive is made in memory, and travels to the page in one piece. */
const MAX_SKILL_MEGABYTES = 100;

const makeArchive = promisify<AsyncZippable, Uint8Array>(zip);

export interface LocalSkillsOptions {
  /** The user's. */
  readonly home: string;
  readonly system: Platform["system"]["name"];
  readonly log: Log;
}

/** The skills that coding assistants keep on this machine. They are read only. */
export class LocalSkills {
  readonly #options: LocalSkillsOptions;
  /** Those of the latest scan, by their candidates' ids. */
  #found: ReadonlyMap<string, ScannedSkill> = new Map();
  #scans = 0;

  constructor(options: LocalSkillsOptions) {
    this.#options = options;
  }

  async scanLocalSkills(): Promise<{ candidates: LocalSkillCandidate[] }> {
    const { home, system, log } = this.#options;
    this.#scans += 1;
    const scan = this.#scans;
    const ofSources = await Promise.all(
      localSkillSources.map((source) => scanSkillSource(source, home, log)),
    );
    const skills = mergeSkillCandidates(ofSources.flat(), system === "windows");
    // The page has asked again meanwhile, and will choose among what the newer scan finds.
    if (scan === this.#scans) this.#found = new Map(skills.map((skill) => [skill.candidate.id, skill]));
    return { candidates: skills.map(({ candidate }) => candidate) };
  }

  async packageLocalSkill(candidateId: string): Promise<PackagedSkill> {
    const { log } = this.#options;
    const skill = this.#found.get(candidateId);
    if (!skill) return failure("Local skill was not found. Try scanning again.");
    const { canonicalPath, candidate, files } = skill;
    if (!(await isSkillFolder(canonicalPath))) return failure("SKILL.md was not found.");
    try {
      const content = await makeArchive(await readFiles(files));
      log.info("local skill import packaged", {
        candidateId,
        canonicalPath,
        fileCount: candidate.fileCount,
        totalBytes: candidate.totalBytes,
        zipBytes: content.byteLength,
      });
      return { success: true, filename: `${candidate.folderName}.zip`, content };
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      log.warn("local skill import package failed", { candidateId, canonicalPath, error: message });
      return failure(message);
    }
  }
}

export function registerSkillChannels(bridge: HostBridge, skills: LocalSkills): void {
  bridge.handle("scan-local-skills", () => skills.scanLocalSkills());
  bridge.handle("package-local-skill", ({ candidateId }) => skills.packageLocalSkill(candidateId));
}

/** Their contents by their names in the archive. The folder may have changed since it was scanned. */
async function readFiles(files: readonly SkillFile[]): Promise<AsyncZippable> {
  const now = await Promise.all(files.map(checkFile));
  if (sizeOf(now) > MAX_SKILL_MEGABYTES * 1_000_000) {
    throw new Error(`This skill is larger than ${MAX_SKILL_MEGABYTES} MB.`);
  }
  const contents: AsyncZippable = {};
  for (const { absolutePath, archivePath } of files) contents[archivePath] = await readFile(absolutePath);
  return contents;
}

/** A file that lies behind a link by now may be none of the skill's. */
async function checkFile({ absolutePath, archivePath }: SkillFile): Promise<{ size: number }> {
  const [status, path] = await Promise.all([lstat(absolutePath), realpath(absolutePath)]);
  if (status.isFile() && path === absolutePath) return status;
  throw new Error(`"${archivePath}" has changed. Try scanning again.`);
}

function failure(error: string): PackagedSkill {
  return { success: false, error };
}
