/*
 * Turns a page seed into a stored wiki page: a canvas, its frontmatter and the record that ties it
 * to a wiki. Evidence that points to a canvas gets a version id on the way.
 */
import { stringify } from "yaml";
import type { ServiceContext } from "../../context";
import { canvases } from "../../records/canvases";
import { wikiPages } from "../../records/wikis";
import { citedVersion } from "../../wiki/cited-version";
import { canvasId, EVERYONE, sowCanvas } from "../canvas-seed";

interface ClaimSeed {
  readonly slug: string;
  readonly text: string;
  readonly status?: "contested";
  readonly note?: string;
  readonly updated_at: string;
  /** Of a canvas, its newest version is named. Without a canvas it is the page itself. */
  readonly evidence: readonly Readonly<Record<string, string>>[];
}

export interface PageSeed {
  readonly handle: string;
  readonly title: string;
  readonly icon: string | null;
  readonly entity_type: string | null;
  readonly creator_id: string;
  readonly updated_at: string;
  readonly prose: string;
  readonly claims: readonly ClaimSeed[];
}

export function sowWikiPage(service: ServiceContext, wiki_id: string, page: PageSeed): string {
  const { store } = service;
  const { handle, icon, entity_type, prose, claims, ...canvas } = page;
  const id = canvasId(handle);
  // The page is sown with its prose alone at first, because a claim may rest on the page itself
  // and citedVersion is then asked about this very id.
  sowCanvas(store, { ...canvas, id, type: "wiki", grants: [EVERYONE], content: `${prose}\n` });
  const record = {
    ...(entity_type && { kind: entity_type }),
    ...(claims.length > 0 && { claims: claims.map((claim) => storedClaim(service, id, claim)) }),
  };
  // A lineWidth of 0 keeps long claims from being folded. A page with neither kind nor claims gets
  // no frontmatter.
  const frontmatter =
    Object.keys(record).length > 0 ? `---\n${stringify(record, { lineWidth: 0 })}---\n\n` : "";
  canvases(store).patch(id, { icon, content: `${frontmatter}${prose}\n` });
  wikiPages(store).put({ id, canvas_id: id, wiki_id, entity_type });
  return id;
}

function storedClaim(service: ServiceContext, pageId: string, { slug, text, evidence, ...claim }: ClaimSeed) {
  const found = evidence.map((one) => {
    if (one.kind !== "canvas") return one;
    const { canvas_id = pageId } = one;
    return { ...one, canvas_id, history_id: citedVersion(service, canvas_id) ?? "history_deleted" };
  });
  // The default comes before the spread, so a status of "contested" replaces it.
  return { slug, text, status: "supported", ...claim, evidence: found };
}
