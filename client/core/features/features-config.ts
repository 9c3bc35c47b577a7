import type { FeaturesAnswer, FeaturesConfigValues } from "@/api/types";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";
import { MAX_FILE_SIZE_BYTES } from "@/shared/files/size-limit";

/** What applies until the service has answered, and where its answer has no configuration at all. */
export const DEFAULT_FEATURES_CONFIG: FeaturesConfig = {
  features: {},
  config: {
    max_file_size: MAX_FILE_SIZE_BYTES,
    microphone_activity_processes: [],
    llm_model_options: [],
    llm_model_replacements: {},
    llm_mode_options: [],
    onboarding_demo_canvas_title: "Korvel Onboarding Demo",
    onboarding_demo_youtube_video_id: "",
  } satisfies FeaturesConfigValues,
  transcriptionLanguages: [],
};

/** A configuration that came counts as it stands: the defaults don't fill single keys. */
export function toFeaturesConfig(answer: FeaturesAnswer): FeaturesConfig {
  return {
    features: Object.fromEntries(answer.data.map(({ handle, value }) => [handle, Boolean(value)])),
    config: answer.config ?? DEFAULT_FEATURES_CONFIG.config,
    transcriptionLanguages: answer.transcription_languages ?? [],
  };
}
