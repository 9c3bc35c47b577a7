/*
 * Turns the app's feature flags into the settings that editors take, where a switch is on only if
 * its flag is exactly true.
 */
import { useMemo } from "react";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { type MarkdownEngine, markdownEngineFromFlag } from "@/shared/document/markdown/engines";
import type { EditorFeatures } from "./canvas-api";

/** The switches that editors read; the same record until one of them changes. */
export function useEditorFeatures(): EditorFeatures {
  const { features } = useFeaturesConfig();
  // Reading the flags into booleans first lets the memo depend on three plain values: a new
  // `features` object with the same flags, or a flag going from undefined to false, gives back the
  // same record.
  const inlineProposals = features.inline_chat_change_proposals === true;
  const userMentions = features.canvas_user_mentions === true;
  const audienceMentions = features.canvas_audience_mentions === true;
  return useMemo(
    () => ({
      inline_chat_change_proposals: inlineProposals,
      canvas_user_mentions: userMentions,
      canvas_audience_mentions: audienceMentions,
    }),
    [inlineProposals, userMentions, audienceMentions],
  );
}

export function useMarkdownEngine(): MarkdownEngine {
  return markdownEngineFromFlag(useFeaturesConfig().features.editor_native_markdown);
}
