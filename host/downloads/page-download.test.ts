import { expect, test, vi } from "vitest";
import { MemoryClock } from "@/host/platform/memory/memory-clock";
import { MemoryPage } from "@/host/platform/memory/memory-page";
import { startPageDownload } from "./page-download";

const URL = "https://files.korvel.example/one?signature=secret";

test("each page's download gets the name that the page asked for, once, even after a redirect", () => {
  const clock = new MemoryClock();
  const log = { error: vi.fn(), warn: vi.fn(), info: vi.fn(), debug: vi.fn() };
  const [one, other] = [new MemoryPage(1), new MemoryPage(2)];
  startPageDownload({ page: one, url: URL, filename: "Plan.pdf" }, clock, log);
  startPageDownload({ page: other, url: URL, filename: "Copy.pdf" }, clock, log);
  expect([one.downloads, other.downloads]).toEqual([[URL], [URL]]);

  const proposeName = vi.fn();
  one.emit("download", { addresses: ["https://elsewhere.example/"], proposeName });
  other.emit("download", { addresses: [URL, "https://storage.example/1"], proposeName });
  one.emit("download", { addresses: [URL], proposeName });
  one.emit("download", { addresses: [URL], proposeName });
  expect(proposeName.mock.calls).toEqual([["Copy.pdf"], ["Plan.pdf"]]);
});

test("a download that never begins is logged without the access that its address carries", async () => {
  const clock = new MemoryClock();
  const log = { error: vi.fn(), warn: vi.fn(), info: vi.fn(), debug: vi.fn() };
  startPageDownload({ page: new MemoryPage(1), url: URL, filename: "Plan.pdf" }, clock, log);
  await clock.advance(5000);
  expect(log.warn).toHaveBeenCalledOnce();
  expect(JSON.stringify(log.warn.mock.calls)).not.toContain("secret");
});

test("nothing but a web address is downloaded", () => {
  const page = new MemoryPage(1);
  const log = { error: vi.fn(), warn: vi.fn(), info: vi.fn(), debug: vi.fn() };
  const download = { page, url: "file:///etc/passwd", filename: "x" };
  expect(() => startPageDownload(download, new MemoryClock(), log)).toThrow();
  expect(page.downloads).toEqual([]);
});
