/*
 * Compares what a key press costs in one long document with and without comment threads. The
 * service starts with 50 threads, each on a heading of the text; two people open the same canvas
 * in contexts of their own, and the second gets an empty list of threads. Both pages are measured
 * in turn, and the ratio of the medians is returned with its limit.
 */
import { chromium, type Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { sowComments } from "../service/seeds/comments";
import { by } from "../service/seeds/conversations";
import { INTERVIEW_NOTES } from "../service/seeds/documents";
import { interviewNotes } from "../service/seeds/interview-notes";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";
import { millisecondsOfKey, placeCaret } from "./page-work";

const COMMENTS = 50;
const ROUNDS = 7;
const LINE = "They write everything down twice";

/** What a key costs in a canvas of 2,000 blocks with 50 commented passages, over the same without. */
export default async function measureComments(): Promise<Figure[]> {
  const { world } = await openOffice((service) =>
    sowComments(
      service,
      INTERVIEW_NOTES,
      passages().map((quote, index) => ({
        id: `chat_passage${index}`,
        creator_id: "user_ben",
        created_at: "2026-12-01T10:00:00.000Z",
        quote,
        said: [by("user_ben", "Is that so?")],
      })),
    ),
  );
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const open = async (name: string, prepare?: (page: Page) => Promise<unknown>) => {
      const page = await (await browser.newContext()).newPage();
      // Has to run before the first request, or a route set here would miss the list of threads.
      await prepare?.(page);
      await signIn(page, world, name);
      await page.goto(`${world.address}/m/${INTERVIEW_NOTES}`);
      await placeCaret(page, LINE);
      return page;
    };
    const commented = await open("Ana Ruiz");
    // Keys count only once all 50 threads are drawn.
    await commented.waitForFunction(
      (count) => document.querySelectorAll("[data-comment-thread]").length === count,
      COMMENTS,
    );
    const plain = await open("Ben Okafor", (page) =>
      page.route("**/api/chats?*purpose=comment_thread*", (route) =>
        route.fulfill({ json: { data: [], page_info: { has_next_page: false, end_cursor: null } } }),
      ),
    );
    const keys = { commented: [] as number[], plain: [] as number[] };
    for (let round = 0; round <= ROUNDS; round++) {
      // Each round measures both pages, so a slow spell of the machine reaches both series.
      const [withComments, without] = [await millisecondsOfKey(commented), await millisecondsOfKey(plain)];
      // The first round warms up.
      if (round === 0) continue;
      keys.commented.push(withComments);
      keys.plain.push(without);
    }
    const [withComments, without] = [median(keys.commented), median(keys.plain)];
    // With 5 ms plain and 6 ms commented the ratio is 1.2, just at the limit.
    return [
      { what: "work of a key in 2,000 blocks without comments", value: without, unit: "ms" },
      { what: "with 50 commented passages, over that", value: withComments / without, unit: "×", limit: 1.2 },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

/** Headings all over the text: each stands there once. */
function passages(): string[] {
  const headings = [...interviewNotes().matchAll(/^## (\d+\. .+)$/gm)].map(([, heading]) => heading ?? "");
  // 120 headings give a step of 2 and the places 0, 2 and so on up to 98; with fewer than 50 the
  // step would be 0 and every thread would take the same heading.
  const step = Math.floor(headings.length / COMMENTS);
  return Array.from({ length: COMMENTS }, (_, index) => headings[index * step] ?? "");
}
