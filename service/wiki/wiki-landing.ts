/*
 * Assembles the landing page of a wiki from the pages that the person may open. The home page is
 * taken out first; the rest is sorted once by last change, and that one list feeds the sections,
 * the recent pages and the digest. Each of them cuts the list to its own limit, and none sorts
 * pages again. Excerpts and claims come from the cached page content, so a page that appears in
 * several places isn't parsed for each of them.
 */
import type { WikiDigest, WikiLandingData, WikiPageSummary, WikiSection } from "@/api/types";
import { DAY_MS } from "@/shared/durations";
import { RECENT_PAGES, sectionSlug } from "@/shared/wiki/entity-types";
import type { ServiceContext } from "../context";
import { pictureAddress } from "../files/files";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import type { WikiRecord, WikiSectionRecord } from "../records/wikis";
import { canChange } from "../rights/levels";
import { claimStatus, type OpenPage, openPages, readPage } from "./read-page";

/** A page counts as new for a week. */
const NEW_MS = 7 * DAY_MS;
/** Claims of a page that changed together, or nearly so. */
const SAME_TIME_MS = 14 * DAY_MS;

const MOST_SECTIONS = 12;
/**
 * Keyed by the placement of a section, which is used directly to look up the limit.
 */
const PAGES_OF_SECTION = { main: 5, side: 8 };
const MOST_RECENT = 8;
const MOST_CLAIMS = 3;

/** What the first page of a wiki shows a person. Where there is no wiki yet, it has no pages. */
export async function wikiLanding(
  service: ServiceContext,
  person: Person,
  wiki: WikiRecord | undefined,
): Promise<WikiLandingData> {
  const all = wiki ? await openPages(service, person, wiki) : [];
  // Without a wiki the list is empty, so nothing is found here and the home section gets null as
  // its page.
  const home = all.find(({ canvas }) => canvas.id === wiki?.home_page_id);
  const pages = all.filter((page) => page !== home).toSorted(latestFirst);
  // Grouping keeps the order of its input, so sorting has to come first for each section to begin
  // with its latest page.
  const bySection = pagesBySection(pages);
  const sections = (wiki?.sections ?? [])
    .map((section) => ({ section, pages: bySection.get(sectionSlug(section.entity_type)) ?? [] }))
    // One that was opened by mistake goes with its last page.
    .filter((section) => section.pages.length > 0);
  // The sum below counts whole sections, not just the few pages each one displays. Fourteen
  // sections with one page each give 14 pages against 12 counted, so there is more to show. A page
  // without a type or without a matching section has the same effect, while a long section that is
  // shown doesn't.
  const shown = sections.slice(0, MOST_SECTIONS);
  return {
    home_section: {
      icon: "IconHomeOpen",
      label: "Home",
      empty_description: "This wiki has no home page.",
      page: home ? pageSummary(service, home.canvas) : null,
    },
    sections: [
      ...shown.map(({ section, pages }) => sectionAnswer(service, section, pages)),
      recentPages(service, pages),
    ],
    digest: digestOf(service, person, pages),
    has_more_entity_types: pages.length > shown.reduce((count, section) => count + section.pages.length, 0),
  };
}

/** By the slugs of their sections. There may be as many sections as pages. */
export function pagesBySection(pages: readonly OpenPage[]): ReadonlyMap<string, readonly OpenPage[]> {
  const found = new Map<string, OpenPage[]>();
  for (const page of pages) {
    // Such a page belongs to no section but still appears among the recent pages and in the
    // digest.
    if (page.entityType === null) continue;
    const slug = sectionSlug(page.entityType);
    const section = found.get(slug);
    if (section) section.push(page);
    else found.set(slug, [page]);
  }
  return found;
}

export function pageSummary(service: ServiceContext, canvas: CanvasRecord): WikiPageSummary {
  return {
    id: canvas.id,
    title: canvas.title || "Untitled",
    icon: canvas.icon,
    icon_url: pictureAddress(service, canvas.icon_file_id),
    excerpt: readPage(canvas).excerpt,
    updated_at: canvas.updated_at,
  };
}

function sectionAnswer(
  service: ServiceContext,
  { entity_type, icon, placement }: WikiSectionRecord,
  pages: readonly OpenPage[],
): WikiSection {
  const isMain = placement === "main";
  return {
    slug: sectionSlug(entity_type),
    title: entity_type,
    icon,
    count: String(pages.length),
    placement,
    layout: isMain ? "card_grid" : "list",
    grid_columns: isMain ? 3 : 1,
    empty_label: "No pages yet",
    show_all_pages_link: true,
    entity_type,
    pages: pages.slice(0, PAGES_OF_SECTION[placement]).map(({ canvas }) => pageSummary(service, canvas)),
  };
}

function recentPages(service: ServiceContext, pages: readonly OpenPage[]): WikiSection {
  return {
    slug: RECENT_PAGES,
    title: "Recently updated",
    icon: "IconClock",
    placement: "side",
    layout: "list",
    show_all_pages_link: false,
    pages: pages.slice(0, MOST_RECENT).map(({ canvas }) => pageSummary(service, canvas)),
  };
}

/** The latest pages with the claims that changed there last. */
function digestOf(service: ServiceContext, person: Person, pages: readonly OpenPage[]): WikiDigest | null {
  // Read once, so that every row is measured against the same moment.
  const now = service.clock.now();
  const rows = pages.slice(0, MOST_RECENT).map(({ canvas }) => ({
    id: canvas.id,
    title: canvas.title || "Untitled",
    last_activity_at: canvas.updated_at,
    new_page: now - Date.parse(canvas.created_at) < NEW_MS,
    can_edit: canChange(service.store, person, canvas),
    chips: latestClaims(canvas),
  }));
  return rows.length > 0 ? { rows } : null;
}

function latestClaims(canvas: CanvasRecord) {
  // A missing or unreadable date becomes 0 and sorts last. Claims with equal times keep their
  // order from the page, since the sort is stable.
  const dated = readPage(canvas)
    .claims.filter(({ text }) => text.trim() !== "")
    .map((claim) => ({ claim, time: Date.parse(claim.updated_at ?? "") || 0 }))
    .toSorted((a, b) => b.time - a.time);
  // The window is counted back from the newest claim, not from today. If that one is of 20
  // January, a claim of 10 January stays and one of 5 January goes. Where no claim has a date, all
  // times are 0 and lie within the window, so the first three are taken.
  const since = (dated[0]?.time ?? 0) - SAME_TIME_MS;
  return dated
    .filter(({ time }) => time >= since)
    .slice(0, MOST_CLAIMS)
    .map(({ claim }) => ({ slug: claim.slug.trim(), text: claim.text, status: claimStatus(claim) }));
}

function latestFirst(a: OpenPage, b: OpenPage): number {
  return Date.parse(b.canvas.updated_at) - Date.parse(a.canvas.updated_at);
}
