import type { FeaturesConfigValues, TranscriptionLanguage } from "@/api/types";

/** The features that the service switches on for a person. */
export interface FeaturesConfig {
  /** Whether a feature is on, by its handle. A handle that isn't listed is off. */
  features: Record<string, boolean>;
  config: FeaturesConfigValues;
  transcriptionLanguages: TranscriptionLanguage[];
}

/** Switches always belong to somebody: a snapshot of another person must not apply. */
export interface FeaturesSnapshot {
  /** Null before anybody has signed in. */
  userId: string | null;
  featuresConfig: FeaturesConfig;
}
