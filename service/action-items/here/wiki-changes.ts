import { z } from "zod";
import { ServiceError } from "../../contract/service-error";
import { addCanvas } from "../../records/add-canvas";
import { creatorGrant, type Grant } from "../../records/grants";
import { canvasFor } from "../../rights/canvases-and-folders";
import { removeUntouched } from "./canvas-changes";
import { defineChange, type Made } from "./change-here";
import { canvasReference, text } from "./fields";
import { type ChangedPassage, changeText, takeTextBack } from "./text-changes";
import { addClaim, changeClaim, findClaim, removeClaim, type WikiClaim } from "./wiki-claims";

/** The organisation's wiki is everybody's to read and to mend. */
const EVERYBODY: Grant = { grantee_type: "organization", permission_level: "editor", source: "direct" };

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

type Claim = z.output<typeof CLAIM>;

const UPSERT = z.object({ wiki_reference: canvasReference.nullish(), title: text, claims });

type UpsertMemory =
  { readonly passage: ChangedPassage } | { readonly canvas_id: string; readonly updated_at: string };

/** Adds claims to a page of the wiki, or makes a page of them. */
export const wikiClaimsUpsert = defineChange(UPSERT, {
  async make(work, { wiki_reference, title, claims }): Promise<Made<UpsertMemory>> {
    const { service, person } = work;
    const now = new Date(service.clock.now()).toISOString();
    const write = (page: string) => claims.reduce((written, claim) => takeClaim(written, claim, now), page);
    if (wiki_reference) {
      const passage = changeText(work, wiki_reference, write);
      return { path: `/m/${wiki_reference}`, memory: { passage } };
    }
    const { id, updated_at } = addCanvas(service, person, {
      canvas_type: "wiki",
      title: title.trim() || null,
      content: write(""),
      grants: [creatorGrant(person.id), EVERYBODY],
    });
    return { path: `/m/${id}`, memory: { canvas_id: id, updated_at } };
  },
  takeBack: (work, memory: UpsertMemory) =>
    "passage" in memory ? takeTextBack(work, memory.passage) : removeUntouched(work, memory),
});

function takeClaim(page: string, claim: Claim, now: string): string {
  const { text, target_claim_text: target, status, note, evidence } = claim;
  const isContested = status === "contested";
  const known = findClaim(page, target || text);
  const more = { ...(note && { note }), updated_at: now };
  if (!known) {
    return addClaim(page, {
      ...more,
      text: text || target,
      status: isContested ? status : "supported",
      evidence,
    });
  }
  // What others doubt stays there to be read, struck through.
  if (isContested) return changeClaim(page, known.slug, { ...more, status });
  const found = [...(known.evidence ?? []), ...evidence].map((one) => JSON.stringify(one));
  return changeClaim(page, known.slug, {
    ...more,
    text: text || known.text,
    evidence: [...new Set(found)].map((one) => JSON.parse(one)),
  });
}

const MOVE = z.object({ wiki_reference: canvasReference, claims });

export const wikiClaimsMove = defineChange(MOVE.extend({ target: canvasReference }), {
  make(work, { wiki_reference, target, claims }) {
    const { store } = work.service;
    for (const page of [wiki_reference, target]) canvasFor(store, work.person, page, "editor");
    if (wiki_reference === target) throw new ServiceError(422, "These claims stand on that page already");
    const source = work.service.readCanvas(wiki_reference)?.content ?? "";
    const moved: readonly WikiClaim[] = claims.map(({ text }) => knownClaim(source, text));
    // First added, then removed: nothing is lost on the way.
    changeText(work, target, (page) => moved.reduce((written, claim) => addClaim(written, claim), page));
    changeText(work, wiki_reference, (page) =>
      moved.reduce((left, { slug }) => removeClaim(left, slug), page),
    );
    return { path: `/m/${target}`, memory: null };
  },
});

export const wikiClaimsDeletion = defineChange(MOVE, {
  make(work, { wiki_reference, claims }) {
    changeText(work, wiki_reference, (page) =>
      claims.reduce((left, { text }) => removeClaim(left, knownClaim(left, text).slug), page),
    );
    return { path: `/m/${wiki_reference}`, memory: null };
  },
});

function knownClaim(page: string, text: string): WikiClaim {
  const claim = findClaim(page, text);
  if (!claim) throw new ServiceError(409, `The page doesn't claim any more: “${text}”`);
  return claim;
}
