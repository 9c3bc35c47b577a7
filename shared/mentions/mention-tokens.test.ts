/*
 * Checks that mentions survive being written and read back, and that the text around them is kept.
 */
import { expect, test } from "vitest";
import { parseMentionTokens, userMentionToken } from "./mention-tokens";

test("a mention keeps its name, whatever the name holds", () => {
  // The empty name is written without a slash and must still read back as "".
  for (const label of ["Ana Ruiz", "100% <b>*Bold*</b> | a/b", "Zoë 😀", "ana@example.com", ""]) {
    const token = userMentionToken("user", "user_1", label);
    expect(parseMentionTokens(token)).toEqual([
      { kind: "user", target: "user_1", fallbackLabel: label, token },
    ]);
  }
});

test("a text is cut at its mentions, and left whole without them", () => {
  const pieces = (text: string) =>
    parseMentionTokens(text).map((piece) => (typeof piece === "string" ? piece : piece.fallbackLabel));
  // "5%" is no valid escape, so it stays as it is; adjoining mentions have no empty piece between
  // them.
  expect(pieces("Ask <user:1/Ana Ruiz><audience:here/here>, 50% <group:2/5%>")).toEqual([
    "Ask ",
    "Ana Ruiz",
    "here",
    ", 50% ",
    "5%",
  ]);
  for (const text of ["", "a < b > c", "<user:>", "<mailto:ana@example.com>", "user:1"]) {
    expect(parseMentionTokens(text)).toEqual([text]);
  }
});
