/*
 * Checks which addresses `checkAddress` follows, with the kind and the normalised form it gives
 * them, and which it refuses by returning undefined. In letters, fields such as "attach" are
 * dropped, even when written as "%61ttach".
 */
import { expect, test } from "vitest";
import { checkAddress } from "./check-address";

test.each([
  ["https://example.com/a?b=c#d", "web", "https://example.com/a?b=c#d"],
  [" HTTP://Example.com ", "web", "http://example.com/"],
  ["mailto:ana@example.com", "mail", "mailto:ana@example.com"],
  [
    "mailto:ana@example.com?Subject=Plan%20B&attach=/etc/passwd&%61ttach=x&body=Hi",
    "mail",
    "mailto:ana@example.com?Subject=Plan%20B&body=Hi",
  ],
  ["mailto:?attachment=x", "mail", "mailto:"],
  ["korvel://app/m/memo_1", "client", "korvel://app/m/memo_1"],
  ["/m/memo_1?chat=2#top", "path", "/m/memo_1?chat=2#top"],
])("follows %s", (address, kind, href) => {
  expect(checkAddress(address)).toEqual({ kind, href });
});

// The URL parser drops line breaks, tabs and leading control characters, so disguised schemes and
// hosts are judged by what they resolve to.
test.each([
  "javascript:alert(1)",
  "java\nscript:alert(1)",
  "\u0001javascript:alert(1)",
  "data:text/html,<script>",
  "vbscript:x",
  "file:///etc/passwd",
  "blob:https://example.com/1",
  "//evil.example/path",
  "/\\evil.example",
  "/\t/evil.example",
  "example.com",
  "",
])("keeps %j as text", (address) => {
  expect(checkAddress(address)).toBeUndefined();
});
