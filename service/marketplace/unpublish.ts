import type { ServiceContext } from "../context";
import { tellRemovedFromMarketplace } from "../records/canvas-notices";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { installsOf, publicationsOf } from "../records/publications";
import { removeCanvas } from "../records/remove-canvas";
import { decide } from "./publish";

/** Takes a listing off the Marketplace. What was installed from it goes only if that is wanted, and its owners hear of it. */
export function unpublish(
  service: ServiceContext,
  person: Person,
  listing: CanvasRecord,
  choice: { readonly reason?: string | null; readonly delete_installations?: boolean },
): void {
  const { store } = service;
  store.transaction(() => {
    for (const publication of publicationsOf(store, listing.published_from ?? "")) {
      if (publication.status !== "approved") continue;
      decide(service, publication, { status: "unpublished", by: person, reason: choice.reason });
    }
    if (!choice.delete_installations) return;
    for (const canvas of installsOf(store, listing.id)) {
      removeCanvas(store, canvas.id);
      tellRemovedFromMarketplace(service, person, canvas);
    }
  });
}
