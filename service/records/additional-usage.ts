import type { AdditionalUsage } from "@/api/types";
import { exact, sumCredits, type UsageCategory, type UsageRecord } from "./usage";

/** Sound and pictures have no language model. */
const KINDS: readonly (readonly [UsageCategory, type: string, label: string])[] = [
  ["audio", "audio", "Audio"],
  ["video", "video_gen", "Video generation"],
];

export function isAdditional(category: UsageCategory): boolean {
  return KINDS.some(([each]) => each === category);
}

/** What was used besides language models, as far as it was. */
export function additionalUsage(records: readonly UsageRecord[]): AdditionalUsage[] {
  return KINDS.flatMap(([category, type, label]) => {
    const used = records.filter((record) => record.category === category);
    return used.length > 0 ? { type, label, credits: exact(sumCredits(used)) } : [];
  });
}
