import { loudnessOf } from "./listener";

/** Low tones, up to those that are words: what is spoken in them counts as German, everything else as English. */
const GERMAN_PITCHES_HZ = [100, 150, 200, 250, 300, 350];
/** Whole waves of each pitch fit into it. */
const FRAME_SECONDS = 0.02;
const SILENCE_LOUDNESS = 0.01;
/** How much of a sound lies at these pitches, for it to be a low tone. */
const LOW_SHARE = 0.6;
const HIGHEST_CONFIDENCE = 0.99;

/** Tells the language of a sound that comes piece by piece. */
export interface LanguageListener {
  hear(samples: Float32Array): void;
  /** Nothing while everything was silent. The confidence is the language's share of what was heard. */
  language(): { readonly detected_language: string; readonly language_confidence: number } | undefined;
}

export function createLanguageListener(sampleRate: number): LanguageListener {
  const frame = new Float32Array(Math.round(sampleRate * FRAME_SECONDS));
  const waves = GERMAN_PITCHES_HZ.map((pitch) => 2 * Math.cos((2 * Math.PI * pitch) / sampleRate));
  let filled = 0;
  let german = 0;
  let english = 0;

  return {
    hear(samples) {
      for (const sample of samples) {
        frame[filled++] = sample;
        if (filled < frame.length) continue;
        filled = 0;
        const energy = frame.reduce((sum, each) => sum + each * each, 0);
        if (Math.sqrt(energy / frame.length) < SILENCE_LOUDNESS) continue;
        const low = waves.reduce((sum, wave) => sum + loudnessOf(frame, wave), 0);
        if ((2 * low) / (frame.length * energy) > LOW_SHARE) german++;
        else english++;
      }
    },
    language() {
      const total = german + english;
      if (total === 0) return undefined;
      const share = Math.max(german, english) / total;
      return {
        detected_language: german > english ? "de" : "en",
        language_confidence: Math.min(share, HIGHEST_CONFIDENCE),
      };
    },
  };
}
