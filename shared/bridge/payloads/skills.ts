export type LocalSkillSource = "claude_code" | "codex" | "agent_skills";

export interface LocalSkillCandidate {
  /** The skill's id, which is good until the next scan. */
  id: string;
  folderName: string;
  sources: LocalSkillSource[];
  displayPaths: string[];
  fileCount: number;
  totalBytes: number;
}

export type PackagedSkill =
  | { success: true; filename: string /** A zip archive. */; content: Uint8Array }
  | { success: false; error: string };
