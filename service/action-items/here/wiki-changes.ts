/*
 * Carries out accepted changes to the claims of a wiki page. Input passes the zod schemas, then
 * withPage wraps the edits into a function from markdown to markdown, which changeText or
 * changeTextNow applies to the canvas. Claims are looked up by their text, and a move or deletion
 * that finds no such claim ends with a 409. Only the upsert remembers how to go back; the move and
 * the deletion return null as their memory.
 */
import { z } from "zod";
import { ServiceError } from "../../contract/service-error";
import { canvases } from "../../records/canvases";
import { canvasFor } from "../../rights/canvases-and-folders";
import { isMember } from "../../rights/levels";
import { addWikiPage } from "../../wiki/add-wiki-page";
import { citedVersion } from "../../wiki/cited-version";
import { type WikiClaim, WikiPage } from "../../wiki/page-text";
import { wikiFor } from "../../wiki/wiki-for";
import { removeUntouched } from "./canvas-changes";
import { defineChange, type Made, type Work } from "./change-here";
import { canvasReference, text } from "./fields";
import { type ChangedPassage, changeText, changeTextNow, takeTextBack } from "./text-changes";

/**
 * Evidence that is null or left out becomes an empty list. The loose objects keep keys besides
 * kind, such as canvas_id and history_id, which withVersions needs.
 */
const CLAIM = z.object({
  text,
  status: z.string().nullish(),
  target_claim_text: text,
  note: text,
  evidence: z
    .array(z.looseObject({ kind: z.string() }))
    .nullish()
    .transform((list) => list ?? []),
});

const claims = z.array(CLAIM).max(200);

/**
 * The type after the transform: evidence is an array here, so it can be mapped and spread without
 * a check.
 */
type Claim = z.output<typeof CLAIM>;

const UPSERT = z.object({
  wiki_reference: canvasReference.nullish(),
  title: text,
  wiki_key: text,
  claims,
});

/**
 * The two ways back: a changed passage of an existing page, or the page that was made. takeBack
 * tells them apart by the key "passage".
 */
type UpsertMemory =
  { readonly passage: ChangedPassage } | { readonly canvas_id: string; readonly updated_at: string };

/** Adds claims to a page of the wiki, or makes a page of them. */
export const wikiClaimsUpsert = defineChange(UPSERT, {
  async make(work, { wiki_reference, title, wiki_key, claims }): Promise<Made<UpsertMemory>> {
    const { service, person } = work;
    const now = service.clock.iso();
    const backed = claims.map((claim) => withVersions(work, claim));
    const write = withPage((page) => {
      for (const claim of backed) takeClaim(page, claim, now);
    });
    // With a reference the page exists and is edited, and title and wiki_key go unread. Without
    // one they decide what the new page is called and which wiki it joins.
    if (wiki_reference) {
      const passage = await changeText(work, wiki_reference, write);
      return { path: `/m/${wiki_reference}`, memory: { passage } };
    }
    const { id, updated_at } = addWikiPage(service, person, wikiFor(service, person, wiki_key), {
      title: title.trim() || null,
      entity_type: null,
      content: write(""),
    });
    return { path: `/m/${id}`, memory: { canvas_id: id, updated_at } };
  },
  takeBack: (work, memory: UpsertMemory) =>
    "passage" in memory ? takeTextBack(work, memory.passage) : removeUntouched(work, memory),
});

/** Whoever proposes a claim knows which canvas says so, not which version of it. */
function withVersions({ service, person }: Work, claim: Claim): Claim {
  const evidence = claim.evidence.map((one) => {
    const { kind, canvas_id, history_id } = one;
    // Left as it is: evidence of another kind, without a canvas id as text, or with a version
    // already named.
    if (kind !== "canvas" || typeof canvas_id !== "string" || history_id) return one;
    const canvas = canvases(service.store).get(canvas_id);
    // An unknown canvas, or one this person isn't a member of, raises no error: the evidence stays
    // without a version.
    if (!canvas || !isMember(service.store, person, canvas)) return one;
    service.keepCanvasVersion(canvas_id);
    return { ...one, history_id: citedVersion(service, canvas_id) };
  });
  return { ...claim, evidence };
}

/** Reads a page once for all that is done to it: a long one takes its time. */
function withPage(change: (page: WikiPage) => void): (markdown: string) => string {
  return (markdown) => {
    // The text is read when the write happens, not when the function is built, so the edits meet
    // what stands there then. If change throws, no new text is returned.
    const page = new WikiPage(markdown);
    change(page);
    return page.toString();
  };
}

function takeClaim(page: WikiPage, claim: Claim, now: string): void {
  const { text, target_claim_text: target, status, note, evidence } = claim;
  const isContested = status === "contested";
  // The target wins over the text: with target "A" and text "B", claim A is looked up and, unless
  // contested, then reads B.
  const known = page.find(target || text);
  const more = { ...(note && { note }), updated_at: now };
  if (!known) {
    page.add({ ...more, text: text || target, status: isContested ? status : "supported", evidence });
  } else if (isContested) {
    // What others doubt stays there to be read, struck through.
    page.change(known.slug, { ...more, status });
  } else {
    // Equal evidence is kept once, in order of first appearance: [a, b] and [b, c] give [a, b, c].
    // Equality is that of the JSON text, so the order of keys counts.
    const found = [...(known.evidence ?? []), ...evidence].map((one) => JSON.stringify(one));
    page.change(known.slug, {
      ...more,
      text: text || known.text,
      evidence: [...new Set(found)].map((one) => JSON.parse(one)),
    });
  }
}

const MOVE = z.object({ wiki_reference: canvasReference, claims });

export const wikiClaimsMove = defineChange(MOVE.extend({ target: canvasReference }), {
  async make(work, { wiki_reference, target, claims }) {
    const { store } = work.service;
    // Both at first: nobody changes a claim between its reading and its removal.
    for (const page of [wiki_reference, target]) await work.service.prepareCanvas(page);
    // Rights to both pages are settled before either is written, so a refusal can't leave a move
    // half done.
    for (const page of [wiki_reference, target]) canvasFor(store, work.person, page, "editor");
    if (wiki_reference === target) throw new ServiceError(422, "These claims stand on that page already");
    const source = new WikiPage(work.service.readCanvas(wiki_reference)?.content ?? "");
    // An unknown claim throws here, before anything is written. The Set holds a claim once if two
    // texts lead to the same object.
    const moved: ReadonlySet<WikiClaim> = new Set(claims.map(({ text }) => knownClaim(source, text)));
    // First added, then removed: nothing is lost on the way.
    const addTo = withPage((page) => {
      for (const claim of moved) page.add(claim);
    });
    const removeFrom = withPage((page) => {
      for (const { slug } of moved) page.remove(slug);
    });
    // No await stands between reading the source and these two writes, so no other task of this
    // process runs in between.
    changeTextNow(work, target, addTo);
    changeTextNow(work, wiki_reference, removeFrom);
    return { path: `/m/${target}`, memory: null };
  },
});

export const wikiClaimsDeletion = defineChange(MOVE, {
  async make(work, { wiki_reference, claims }) {
    const removeFrom = withPage((page) => {
      for (const { text } of claims) page.remove(knownClaim(page, text).slug);
    });
    await changeText(work, wiki_reference, removeFrom);
    return { path: `/m/${wiki_reference}`, memory: null };
  },
});

function knownClaim(page: WikiPage, text: string): WikiClaim {
  const claim = page.find(text);
  if (!claim) throw new ServiceError(409, `The page doesn't claim any more: “${text}”`);
  return claim;
}
