/*
 * Checks how a file's kind is worked out from its name and content type, and what the preview then
 * puts on screen. The table calls the function directly; the other tests open the preview in a
 * browser beneath a real header, because the preview reports to that header through the shared
 * provider.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { FileRecord } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { PreviewHeader } from "../header/preview-header";
import { PreviewHeaderProvider } from "../header/preview-header-provider";
import { fileKind } from "./file-kind";
import { FilePreview } from "./file-preview";
import type { PreviewMode } from "./preview-props";

const MIB = 1024 * 1024;

// A specific content type beats the name, so photo.txt sent as image/png is an image. A plain text
// type yields to the name, as with table.csv. The film type of index.ts is excluded from videos,
// which leaves its ending to decide.
test.each([
  ["report.PDF", null, "pdf"],
  ["report", "application/pdf", "pdf"],
  ["table.csv", "text/plain", "spreadsheet"],
  ["notes.md", "application/octet-stream", "markdown"],
  ["index.ts", "video/mp2t", "text"],
  ["photo.txt", "image/png", "image"],
  ["photo.heic", "image/heic", undefined],
  ["letter.doc", "application/msword", undefined],
  ["data", "application/vnd.api+json; charset=utf-8", "text"],
])("%s (%s) is shown as %s", (filename, content_type, kind) => {
  expect(fileKind({ filename, content_type })).toBe(kind);
});

/**
 * The given fields override the defaults, so each test names only what matters to it.
 */
async function show(file: Partial<FileRecord>, mode?: PreviewMode) {
  fakeService({});
  await openView(
    <div style={{ width: 600, height: 400 }}>
      <PreviewHeaderProvider>
        <PreviewHeader />
        <FilePreview file={{ id: "file_1", filename: "a", ...file }} mode={mode} />
      </PreviewHeaderProvider>
    </div>,
    { user: ana },
  );
}

test("a file that can't be shown says why, and can be had", async () => {
  await show({ filename: "log.txt", size: 12 * MIB });
  await expect.element(page.getByText("File too large to render")).toBeVisible();
  await expect
    .element(page.getByText("This file is 12 MB. Inline rendering is limited to 10 MB."))
    .toBeVisible();
  await expect.element(page.getByRole("button", { name: "Download" })).toBeVisible();
});

// A kind that is not known has no limit, so even 4000 MiB gets the message about the type.
test("a file of another kind is too large for nothing", async () => {
  await show({ filename: "disk.iso", size: 4000 * MIB });
  await expect.element(page.getByText("No preview available for this file type.")).toBeVisible();
});

test.each([
  ["viewer", "document"],
  ["thumbnail", "frame"],
] as const)("as a %s a document leaves the header above it as a %s", async (mode, variant) => {
  await show({ filename: "offer.docx", size: 100 }, mode);
  // A function, so that each poll looks the bar up afresh, even if it appears or changes late.
  const bar = () => document.querySelector("[data-preview-header-bar]");
  await expect.poll(() => bar()?.getAttribute("data-preview-header-bar")).toBe(variant);
});
