import type { Editor } from "@tiptap/core";

type MentionType = "zr_user_mention" | "zr_audience_mention";

/** Every document may hold mentions. Whether new ones are made is the page's to decide. */
export function isMentionTypeOn({ storage: { features } }: Editor, type: MentionType): boolean {
  const isOn =
    type === "zr_user_mention" ? features?.canvas_user_mentions : features?.canvas_audience_mentions;
  return isOn === true;
}
