/*
 * Answers with feature flags, configuration and transcription languages, put together from shared
 * constants, the service's records and the flags that trialDesk reads.
 */
import { MAX_FILE_SIZE_BYTES } from "@/shared/files/size-limit";
import { builtInMeetingApps } from "@/shared/meetings/meeting-apps";
import { llmModes, transcriptionLanguages } from "../records/configuration";
import { featureFlags } from "../records/feature-flags";
import { builtInModels, llmModelReplacements } from "../records/models";
import { operations } from "./operations";

export const features = operations({
  getFeatures({ session, service }) {
    // Without a session the flags are left empty, while the configuration still goes out.
    const flags = session ? featureFlags(service.trialDesk.read().flags) : {};
    // The flags are kept by handle and sent as a list: { a: true } becomes [{ handle: "a", value:
    // true }].
    return {
      data: Object.entries(flags).map(([handle, value]) => ({ handle, value })),
      config: {
        max_file_size: MAX_FILE_SIZE_BYTES,
        microphone_activity_processes: builtInMeetingApps(service.address),
        llm_model_options: builtInModels(service),
        llm_model_replacements: llmModelReplacements,
        llm_mode_options: llmModes,
        onboarding_demo_canvas_title: "Korvel Onboarding Demo",
        onboarding_demo_youtube_video_id: "",
      },
      transcription_languages: transcriptionLanguages,
    };
  },
});
