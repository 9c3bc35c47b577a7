/*
 * Checks the three steps of an allowlist: judging one expression, reading a list of them, and
 * matching addresses against the entries read.
 */
import { expect, test } from "vitest";
import { isUrlAllowed, parseAllowlist, validateAllowlistExpression } from "./allowlist";

const NOT_HTTPS = "URL must use HTTPS or not specify a scheme";

// A label may have 63 characters at most (1 + 61 + 1), so the one of 64 letters fails.
test.each([
  ["example.com", null],
  [" https://*.example.com/docs?x=1 ", null],
  ["  ", "Expression cannot be empty"],
  ["http://example.com", NOT_HTTPS],
  ["HTTPS://example.com", NOT_HTTPS],
  ["ftp://example.com", NOT_HTTPS],
  ["exa mple.com", "Invalid URL format"],
  ["-example.com", "Invalid URL format"],
  ["example.com/a b", "Invalid URL format"],
  [`${"a".repeat(64)}.com`, "Invalid URL format"],
])("the expression %j is answered with %j", (expression, expected) => {
  expect(validateAllowlistExpression(expression)).toBe(expected);
});

test("an address passes when a line names its host and the beginning of its path", () => {
  // Blank lines are dropped, letters become lower case, and a lone slash counts as no path.
  const entries = parseAllowlist("\n*.Example.com/\nhttps://files.test/Public/Docs\n");
  expect(entries).toEqual([
    { domain: "example.com", allowSubdomains: true, pathPrefix: "" },
    { domain: "files.test", allowSubdomains: false, pathPrefix: "/public/docs" },
  ]);
  const isAllowed = (address: string) => isUrlAllowed(address, entries);
  expect(
    ["https://example.com/x", "https://a.b.example.com", "https://files.test/public/docs/1"].filter(
      isAllowed,
    ),
  ).toHaveLength(3);
  // "badexample.com" ends in "example.com" but not in ".example.com", and "files.test" was listed
  // without a star, so its subdomain fails.
  expect(
    [
      "https://badexample.com",
      "https://files.test/private",
      "https://a.files.test/public/docs",
      "nonsense",
    ].filter(isAllowed),
  ).toEqual([]);
  // With an empty list, only the own hosts can let an address pass.
  expect(isUrlAllowed("https://korvel.example/api", [], ["korvel.example"])).toBe(true);
});
