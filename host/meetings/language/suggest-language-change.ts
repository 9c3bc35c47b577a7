/** How sure the speech-to-text service must be, at least a little more than this. */
export const CONFIDENCE_THRESHOLD = 0.75;

const SUGGESTIBLE: ReadonlySet<string> = new Set(["da", "en", "fr", "de", "he", "it", "no", "es", "sv"]);
/** A recording in "multi" understands these as it is. */
const COVERED_BY_MULTI: ReadonlySet<string> = new Set(["en", "es", "fr", "de", "it"]);

const CONSIDERED_SCORES = 5;
const LOW_CONFIDENCE = 0.5;
/** Somebody who mumbles must not cause one detection after the other. */
const REDETECTION_GAP_MS = 120_000;

export interface DetectedLanguage {
  /** Such as "de" or "de-CH". */
  readonly language: string;
  /** From 0 to 1. */
  readonly confidence: number;
}

/** Whether a recording should go on in the language that is heard. */
export function suggestLanguageChange(heard: {
  readonly detectedLanguage: string;
  readonly confidence: number;
  readonly currentLanguage: string;
  readonly lastSuggestedLanguage: string | null;
}): { readonly suggest: boolean; readonly languageCode: string } {
  const { confidence, currentLanguage, lastSuggestedLanguage } = heard;
  const languageCode = baseCode(heard.detectedLanguage);
  const isUnderstood =
    currentLanguage === "multi"
      ? COVERED_BY_MULTI.has(languageCode)
      : baseCode(currentLanguage) === languageCode;
  const suggest =
    SUGGESTIBLE.has(languageCode) &&
    !isUnderstood &&
    languageCode !== lastSuggestedLanguage &&
    confidence > CONFIDENCE_THRESHOLD;
  return { suggest, languageCode };
}

/** Whether what is written down makes so little sense that another language may be spoken by now. */
export function shouldRedetectLanguage({
  recentConfidences,
  lastDetectionTimestamp,
  now,
}: {
  readonly recentConfidences: readonly number[];
  readonly lastDetectionTimestamp: number | null;
  readonly now: number;
}): boolean {
  const scores = recentConfidences.slice(-CONSIDERED_SCORES);
  if (scores.length < CONSIDERED_SCORES) return false;
  if (lastDetectionTimestamp !== null && now - lastDetectionTimestamp < REDETECTION_GAP_MS) return false;
  return scores.reduce((sum, score) => sum + score, 0) / scores.length < LOW_CONFIDENCE;
}

/** The scores that count, with a further one. */
export function addScore(scores: readonly number[], score: number): readonly number[] {
  return [...scores, score].slice(-CONSIDERED_SCORES);
}

function baseCode(language: string): string {
  return language.split("-", 1)[0] ?? language;
}
