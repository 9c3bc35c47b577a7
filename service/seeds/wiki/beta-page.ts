/*
 * Sows a single wiki page whose claims are written by hand as YAML frontmatter above the prose.
 * Links in the prose name a claim by its slug, so a slug has to be changed in both places. The
 * launch plan needs its versions before this runs, because the first claim quotes the id of one.
 */
import type { ServiceContext } from "../../context";
import { versionsOf } from "../../documents/versions";
import { EVERYONE, sowCanvas } from "../canvas-seed";
import { INTERVIEW_NOTES } from "../documents";
import { WIKI_PAGE } from "../every-change/changes-here";
import { LAUNCH_PLAN } from "../library";

/** A page that records its claims, and what they rest on. */
export function seedBetaPage({ store }: ServiceContext): void {
  // The id of the version is read while this text is being built; with no version stored, the word
  // "undefined" would end up in the frontmatter. Indentation inside the template is part of the
  // YAML and must stay. The third claim shows the other end of the range: contested, with a note
  // and an empty list of evidence.
  sowCanvas(store, {
    id: WIKI_PAGE,
    title: "The beta",
    creator_id: "user_ana",
    type: "wiki",
    grants: [EVERYONE],
    updated_at: "2026-12-18T09:30:00.000Z",
    content: `---
kind: Product
claims:
  - slug: opening-day
    text: The beta opens on 14 March with forty teams.
    status: supported
    updated_at: "2026-12-18T09:30:00.000Z"
    evidence:
      - kind: canvas
        canvas_id: ${LAUNCH_PLAN}
        history_id: ${versionsOf(store, LAUNCH_PLAN)[0]?.id}
        author_id: user_ana
  - slug: nordics-first
    text: Teams in the Nordics go first.
    status: supported
    updated_at: "2026-12-11T14:00:00.000Z"
    evidence:
      - kind: url
        url: https://northwind.example/press/nordics
  - slug: search-before-order
    text: People look for words, not for places.
    status: contested
    note: Two schools told us the opposite.
    updated_at: "2026-12-02T08:15:00.000Z"
    evidence: []
---

The beta [opens on 14 March](wiki-claim:opening-day), and [the Nordics go first](wiki-claim:nordics-first). Costs stay within the plan. [Launch plan](/m/${LAUNCH_PLAN}?cited_text=Costs%20stay%20within%20the%20plan%20as%20long%20as%20fewer%20than%20a%20tenth%20of%20the%20teams%20record%20daily.)

## What we learned before

Two hundred teams told us [how they find things again](wiki-claim:search-before-order). All of it stands in [the notes](/m/${INTERVIEW_NOTES}).
`,
  });
}
