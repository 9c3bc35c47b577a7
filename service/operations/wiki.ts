/*
 * Serves an organisation's wiki: its landing, its pages with their claims, and the two agents that
 * work on it. Reading looks the wiki up with `findWiki` and copes with there being none, while
 * adding a page or the maintainer goes through `wikiFor` within a transaction. Claims live in the
 * text of their page, so changing one means editing that text, and finding who cites a canvas
 * means reading the pages. The researcher can only be added to a wiki that exists.
 */
import type { OrgWikiMaintainer, WikiClaimReference, WikiInstallation } from "@/api/types";
import { sectionSlug } from "@/shared/wiki/entity-types";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { automationOf } from "../records/automations";
import { canvasAnswer } from "../records/canvas-answers";
import { canvases } from "../records/canvases";
import type { Person } from "../records/people";
import { findWiki, type WikiRecord, wikis, wikisOfOrganization } from "../records/wikis";
import { checkIsAdmin } from "../rights/admins";
import { canvasFor } from "../rights/canvases-and-folders";
import { addHomePage } from "../wiki/add-wiki";
import { addWikiPage } from "../wiki/add-wiki-page";
import { type WikiClaim, WikiPage } from "../wiki/page-text";
import { claimStatus, type OpenPage, openPages, readPage } from "../wiki/read-page";
import { addWikiAgent, findAgent } from "../wiki/wiki-agents";
import { wikiFor } from "../wiki/wiki-for";
import { pageSummary, pagesBySection, wikiLanding } from "../wiki/wiki-landing";
import { canvasOrder } from "./canvas-order";
import { operations } from "./operations";
import { page } from "./page";

export const wiki = operations({
  listWikiInstallations: ({ user, store, service }) => ({
    data: wikisOfOrganization(store, user.organization_id).map((one) => installationAnswer(service, one)),
  }),

  async getWikiLanding({ user, query, store, service }) {
    const found = findWiki(store, user.organization_id, query.wiki);
    // Only a key that was asked for and not found is an error. An organisation without a wiki
    // still gets a landing.
    if (!found && query.wiki) throw notFound("Wiki");
    return { data: await wikiLanding(service, user, found) };
  },

  async listWikiPages({ user, query, store, service }) {
    const found = findWiki(store, user.organization_id, query.wiki);
    if (!found && query.wiki) throw notFound("Wiki");
    const all = found ? await openPages(service, user, found) : [];
    // The section is compared by its slug, and one without pages gives an empty list, not a 404.
    const wanted =
      query.section === undefined ? all : (pagesBySection(all).get(sectionSlug(query.section)) ?? []);
    // The query is spread last, so its own `sort_by` replaces `updated_at`.
    const order = canvasOrder({ sort_by: "updated_at", ...query }, undefined);
    const sorted = wanted.map(({ canvas }) => canvas).sort(order);
    return page(sorted, query, (canvas) => pageSummary(service, canvas));
  },

  createWikiPage({ user, body, store, service }) {
    // Trimmed before the check, so a title of nothing but spaces is refused too.
    const title = body.title.trim();
    if (title === "") throw new ServiceError(422, "A page needs a title");
    const { entity_type, wiki: key } = body;
    const added = store.transaction(() =>
      addWikiPage(service, user, wikiFor(service, user, key), { title, entity_type }),
    );
    return { data: canvasAnswer(service, user, added) };
  },

  async updateWikiClaim({ user, path, body, store, service }) {
    // This is the only wait, and it comes first: the rights check, the edit and the answer then
    // run without another request in between.
    await service.prepareCanvas(path.canvas_id);
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    if (canvas.canvas_type !== "wiki") throw notFound("Claim");
    // Set by `contest` while the text is being edited. If it is still undefined afterwards,
    // `contest` was never called and nothing was changed.
    let claim: WikiClaim | undefined;
    const contest = (text: string) => {
      const wikiPage = new WikiPage(text);
      claim = wikiPage.setStatus(path.claim_slug.trim(), body.status);
      // Throwing here means that no new text is handed back for an unknown slug.
      if (!claim) throw notFound("Claim");
      return wikiPage.toString();
    };
    service.editCanvas(canvas.id, contest, user.id);
    // The text takes no change while it is being stored.
    if (!claim) throw new ServiceError(409, "Somebody is changing this page. Try again.");
    return { data: { slug: claim.slug, text: claim.text, status: claimStatus(claim) } };
  },

  async listWikiClaimReferences({ user, path, store, service }) {
    // The reader needs access to the cited canvas first; the pages are then opened for the same
    // reader, so claims on pages closed to them stay out.
    const { id } = canvasFor(store, user, path.canvas_id, "viewer");
    const pages = await Promise.all(
      wikisOfOrganization(store, user.organization_id).map((one) => openPages(service, user, one)),
    );
    return { data: pages.flat().flatMap((open) => referencesTo(id, open)) };
  },

  getOrgWikiMaintainer({ user, store, service }) {
    // No wiki, no maintainer noted and a noted agent that isn't found all end in `null`.
    const agent = findAgent(service, findWiki(store, user.organization_id, null)?.maintainer_id);
    return { data: agent ? { maintainer: { canvas_id: agent.id } } : null };
  },

  createOrgWikiMaintainer({ user, service }) {
    checkIsAdmin(user, "let agents keep the wiki");
    return { data: service.store.transaction(() => createMaintainer(service, user)) };
  },

  getOrgWikiResearcher({ user, store, service }) {
    const agent = findAgent(service, findWiki(store, user.organization_id, null)?.researcher_id);
    return { data: agent ? { researcher: { id: agent.id } } : null };
  },

  createOrgWikiResearcher({ user, store, service }) {
    checkIsAdmin(user, "let agents keep the wiki");
    const found = findWiki(store, user.organization_id, null);
    // The researcher's id is noted on the wiki's record, so there has to be one.
    if (!found) throw new ServiceError(409, "Create the Wiki Maintainer first");
    // Asking again returns the known agent; only a new one is written to the wiki.
    const researcher = store.transaction(() => {
      const known = findAgent(service, found.researcher_id);
      if (known) return known;
      const added = addWikiAgent(service, user, "researcher");
      wikis(store).patch(found.id, { researcher_id: added.id });
      return added;
    });
    return { data: { researcher: { id: researcher.id } } };
  },
});

function installationAnswer(service: ServiceContext, one: WikiRecord): WikiInstallation {
  const agent = findAgent(service, one.maintainer_id);
  // `is_active` takes an agent and an enabled automation: with the automation switched off,
  // `maintainer` is still filled in.
  return {
    id: one.id,
    key: one.key,
    name: one.name,
    is_default: one.is_default,
    is_active: agent !== undefined && automationOf(service.store, agent.id)?.enabled === true,
    maintainer: agent ? { canvas_id: agent.id } : null,
  };
}

/** Two admins may ask for it at once: the second one gets the first one's. */
function createMaintainer(service: ServiceContext, user: Person): OrgWikiMaintainer {
  const known = wikiFor(service, user);
  // An id whose agent isn't found any more counts as none: a new agent is added, and the patch
  // below replaces the old id.
  const agent = findAgent(service, known.maintainer_id) ?? addWikiAgent(service, user, "maintainer");
  wikis(service.store).patch(known.id, { maintainer_id: agent.id });
  const maintainer = { canvas_id: agent.id };
  // A noted home page must also still be among the canvases, otherwise a new one is added.
  // `index_wiki` is answered only in that case.
  const hasHome = known.home_page_id !== null && canvases(service.store).get(known.home_page_id);
  return hasHome ? { maintainer } : { maintainer, index_wiki: { id: addHomePage(service, user, known).id } };
}

/** Claims of a page that rest on the page's own text cite nothing. */
function referencesTo(canvasId: string, { canvas }: OpenPage): WikiClaimReference[] {
  if (canvas.id === canvasId) return [];
  return readPage(canvas)
    .claims.filter(({ evidence }) => cites(evidence, canvasId))
    .map((claim) => ({
      claim_slug: claim.slug.trim(),
      claim_text: claim.text,
      claim_status: claimStatus(claim),
      page_id: canvas.id,
      page_title: canvas.title || "Untitled",
    }));
}

/** What agents wrote there may be anything. */
function cites(evidence: unknown, canvasId: string): boolean {
  // For canvas "a", `[null, { kind: "canvas", canvas_id: "a" }]` counts as citing it: `?.` steps
  // over the null. Evidence that is plain text or undefined is no array and gives false.
  return (
    Array.isArray(evidence) && evidence.some((one) => one?.kind === "canvas" && one.canvas_id === canvasId)
  );
}
