import type { IconName } from "@/client/kit/icons/registry";

export type UsageCategoryKey = "agents" | "chats" | "coding" | "audio" | "video";

/** What credits are used for. */
export interface UsageCategory {
  readonly key: UsageCategoryKey;
  /** The field that holds its credits. */
  readonly creditsKey: `${UsageCategoryKey}_credits`;
  readonly label: string;
  readonly color: string;
  readonly icon: IconName;
}

/** In the order of everything that lists them, the bars' stacks from below. */
export const usageCategories: readonly UsageCategory[] = [
  category("agents", "Automations", "IconAtom"),
  category("chats", "Chats", "IconBubble2"),
  category("coding", "Coding", "IconConsoleSimple"),
  category("audio", "Audio", "IconHeadphones"),
  category("video", "Video", "IconVideo"),
];

function category(key: UsageCategoryKey, label: string, icon: IconName): UsageCategory {
  return { key, creditsKey: `${key}_credits`, label, color: `var(--color-usage-${key})`, icon };
}
