import { expect, test } from "vitest";
import { isCitationHref } from "./citations";
import { canvasIdFromHref, isInAppHref, linkTargetFor, resolveLinkHref } from "./link-address";
import {
  type LabelledResourceLink,
  parseResourceLink,
  resourceMarkdownLink,
  splitResourceLinks,
} from "./resource-links";
import { withCanvasLinkPrefix, withMemoPrefix } from "./type-ids";

const WEB = "https://app.korvel.example";
const UUID = "01h455vb4pex5vsknk084sn02q";
const CANVAS = `memo_${UUID}`;

test.each([
  [`/m/${CANVAS}`, `#/m/${CANVAS}`, `${WEB}/m/${CANVAS}`],
  [`${WEB}/folders/1?view=all#top`, "#/folders/1?view=all#top", `${WEB}/folders/1?view=all#top`],
  [`#/m/${CANVAS}#wiki-claim:a`, `#/m/${CANVAS}#wiki-claim:a`, `${WEB}/m/${CANVAS}#wiki-claim:a`],
  [WEB, "#/", `${WEB}/`],
])("%s opens in place", (address, onDesktop, onTheWeb) => {
  expect(resolveLinkHref(address, { isDesktopClient: true, webBaseUrl: WEB })).toBe(onDesktop);
  expect(resolveLinkHref(address, { isDesktopClient: false, webBaseUrl: WEB })).toBe(onTheWeb);
  expect(linkTargetFor(address, WEB)).toBe("_self");
});

test.each([
  ["https://example.com/m/1", "https://example.com/m/1"],
  [`${WEB}.evil.example/m/1`, `${WEB}.evil.example/m/1`],
  ["mailto:ana@example.com", "mailto:ana@example.com"],
  [`${WEB}/api/files/1`, `${WEB}/api/files/1`],
  ["/auth/login", `${WEB}/auth/login`],
  [`${WEB}/trial-desk/sent/1`, `${WEB}/trial-desk/sent/1`],
  ["javascript:alert(1)", undefined],
  ["//evil.example/m/1", undefined],
  ["#//evil.example", undefined],
  ["#heading", undefined],
  ["", undefined],
])("%s leads outside or nowhere", (address, href) => {
  expect(resolveLinkHref(address, { isDesktopClient: true, webBaseUrl: WEB })).toBe(href);
  expect(linkTargetFor(address, WEB)).toBe("_blank");
});

test("a web app below a path owns only what lies below it", () => {
  const base = `${WEB}/team/`;
  expect(canvasIdFromHref(`${WEB}/team/m/${CANVAS}?chat=1`, base)).toBe(CANVAS);
  expect(isInAppHref(`${WEB}/teams/m/${CANVAS}`, base)).toBe(false);
  expect(resolveLinkHref("/home", { isDesktopClient: false, webBaseUrl: base })).toBe(`${WEB}/team/home`);
});

test("without a web address only paths are the client's", () => {
  expect([isInAppHref("/home"), isInAppHref(`${WEB}/home`)]).toEqual([true, false]);
});

test.each([
  [`${WEB}/m/c_${UUID}`, { kind: "canvas", id: CANVAS, href: `${WEB}/m/${CANVAS}` }],
  [`/m/${CANVAS}/launch-plan`, { kind: "canvas", id: CANVAS, href: `${WEB}/m/${CANVAS}` }],
  [
    ` /folders/folder_${UUID}/ `,
    { kind: "folder", id: `folder_${UUID}`, href: `${WEB}/folders/folder_${UUID}` },
  ],
  [`${WEB}/automations/${CANVAS}/`, { kind: "automation", id: CANVAS, href: `${WEB}/agents/${CANVAS}` }],
  [`${WEB}/wiki/`, { kind: "wiki", href: `${WEB}/wiki` }],
  [`${WEB}/wiki/on-call-2`, { kind: "wiki", key: "on-call-2", href: `${WEB}/wiki/on-call-2` }],
])("%s names a page", (address, link) => {
  expect(parseResourceLink(address, WEB)).toEqual(link);
});

test.each([
  "",
  "/wiki/Team",
  `/m/${CANVAS}?chat=1`,
  `/m/${CANVAS}#top`,
  "/m/plans",
  `/folders/${CANVAS}`,
  `/agents/${CANVAS}/runs`,
  "/agents/%E0%A4%A",
  `https://ana:secret@app.korvel.example/m/${CANVAS}`,
  `https://example.com/m/${CANVAS}`,
])("%j names no page", (address) => {
  expect(parseResourceLink(address, WEB)).toBeUndefined();
});

test("a label with brackets and backslashes comes back whole from its markdown link", () => {
  const label = "Plan [v2] \\ draft";
  const text = resourceMarkdownLink({ kind: "canvas", id: CANVAS, label: ` ${label}\n`, webBaseUrl: WEB });
  expect(text).toBe(`[Plan \\[v2\\] \\\\ draft](${WEB}/m/${CANVAS})`);
  expect((splitResourceLinks(text, WEB) as LabelledResourceLink[]).map((link) => link.label)).toEqual([
    label,
  ]);
});

test("only named links to pages are cut out of a text", () => {
  const href = `${WEB}/m/${CANVAS}`;
  const text = `See [${href}](${href}), [docs](https://example.com) and [Plan](${href}).`;
  expect(splitResourceLinks(text, WEB)).toEqual([
    `See [${href}](${href}), [docs](https://example.com) and `,
    { kind: "canvas", id: CANVAS, href, label: "Plan" },
    ".",
  ]);
});

test("identifiers keep their unique part when their kind changes", () => {
  expect(withMemoPrefix(`user_group_${UUID}`)).toBe(CANVAS);
  expect(withCanvasLinkPrefix(CANVAS)).toBe(`c_${UUID}`);
  expect([withMemoPrefix("plans"), withMemoPrefix(UUID)]).toEqual([null, null]);
});

test.each([
  [`${WEB}/m/1?cited_text=a`, true],
  ["https://example.com/?a=b&amp;cited\\_text=a", true],
  ["https://example.com/?uncited_text=a", false],
  ["https://example.com/cited_text", false],
])("%s is a citation: %s", (address, isCitation) => {
  expect(isCitationHref(address)).toBe(isCitation);
});
