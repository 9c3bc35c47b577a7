/*
 * Checks by table which label, placeholder and default code follow from the chosen language, the
 * organization's default and the user's effective one. The last column of a row holds the three
 * expected values in that order.
 */
import { expect, test } from "vitest";
import { transcriptionLanguageOptions } from "./language-options";

const languages = [
  { code: "multi", name: "Automatic" },
  { code: "da", name: "Danish" },
  { code: "en", name: "English" },
];
const organizationWords = (name: string) => `Use organization default (${name})`;

test.each([
  ["a chosen language", "da", "en", "en", ["Danish", organizationWords("English"), "en"]],
  [
    "the organisation's, the person having another",
    null,
    "en",
    "da",
    ["English", organizationWords("English"), "da"],
  ],
  ["automatic without any default", null, null, "", ["Automatic", "Automatic", "multi"]],
  [
    "the organisation's for a language that is gone",
    "xx",
    "en",
    null,
    ["English", organizationWords("English"), "en"],
  ],
])("the languages show %s", (_what, value, organizationDefault, effective, shown) => {
  const organization = {
    id: "org_1",
    name: "Northwind",
    default_transcription_language: organizationDefault,
  };
  const user = { effective_transcription_language: effective, organization };
  const { label, placeholder, defaultLanguageCode } = transcriptionLanguageOptions(languages, value, user);
  expect([label, placeholder, defaultLanguageCode]).toEqual(shown);
  // With no languages to look names up in, each row falls back to the fixed word.
  expect(transcriptionLanguageOptions([], value, user).label).toBe("Language");
});
