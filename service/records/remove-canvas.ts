import { canvasJournals } from "../documents/journal-keys";
import { forgetVersions } from "../documents/version-keeper";
import type { Collection, Store, StoredRecord } from "../store/store";
import { actionItems } from "./action-items";
import { attachmentRevisions } from "./attachment-revisions";
import { automationRuns } from "./automation-runs";
import { automations, automationsOfCanvas } from "./automations";
import { canvasAttachments } from "./canvas-attachments";
import { canvasMentions } from "./canvas-mentions";
import { canvasViews } from "./canvas-views";
import { canvases } from "./canvases";
import { removedCanvases } from "./chats";
import { codingRuns } from "./coding-runs";
import { pins, pinsOfItem } from "./pins";
import { installsOf, listingOf, publications } from "./publications";
import { recordings } from "./recordings";
import { storePolicy } from "./restrictions";
import { transcriptItems } from "./transcript-items";
import { wikiPages } from "./wikis";

/** Removes a canvas with everything that belongs to it. Its chats follow one after the other. */
export function removeCanvas(store: Store, id: string): void {
  store.transaction(() => {
    const listing = listingOf(store, id);
    if (listing) removeCanvas(store, listing.id);
    // What people installed is theirs to change from now on.
    for (const installed of installsOf(store, id))
      canvases(store).patch(installed.id, { installed_from: null });
    // Its runs outlive an automation, and what they may do with it.
    for (const automation of automationsOfCanvas(store, id)) {
      if (automationRuns(store).listBy("automation_id", automation.id).length === 0)
        storePolicy(store, automation.id, null);
    }
    removeParts(canvasViews(store), id);
    removeParts(canvasMentions(store), id);
    removeParts(automations(store), id);
    removeParts(codingRuns(store), id);
    removeParts(wikiPages(store), id);
    removeParts(publications(store), id);
    const growing = [canvasAttachments, attachmentRevisions, recordings, actionItems, automationRuns];
    for (const parts of growing.map((records) => records(store))) {
      for (const part of parts.listBy("canvas_id", id)) parts.remove(part.id);
    }
    for (const pin of pinsOfItem(store, id)) pins(store).remove(pin.id);
    transcriptItems(store).removeGroup(id);
    store.journals.remove(canvasJournals(id));
    forgetVersions(store, id);
    removedCanvases(store).put({ id });
    canvases(store).remove(id);
  });
}

interface Part extends StoredRecord {
  readonly canvas_id: string;
}

const canvasOf = ({ canvas_id }: Part) => canvas_id;

/** Found without looking through those of all others: a folder is deleted with thousands of canvases. */
function removeParts<T extends Part>(parts: Collection<T>, canvasId: string): void {
  for (const { id } of parts.listBy(canvasOf, canvasId)) parts.remove(id);
}
