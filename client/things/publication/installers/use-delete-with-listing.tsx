/*
 * Runs the deletion of a canvas together with its Marketplace listing, and supplies the notice a
 * dialog shows before it. A listing is either known from the canvas, and then its installers are
 * looked up, or it is learned from the refusal of a first deletion. In that second case
 * deleteCanvas resolves to false, the notice appears with what the refusal told, and a second call
 * sends the flags. The caller's open flag decides when the choice and the found listing start
 * afresh.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { getErrorCode, getErrorData } from "@/client/core/api/api-error";
import { useApiMutation } from "@/client/core/api/queries";
import { invalidatePublicationQueries } from "@/client/things/publication/invalidate-publication-queries";
import { useOpeningState } from "@/client/things/publication/use-opening-state";
import type { InstallerCopies } from "./installer-copies-choice";
import { ListingNotice } from "./listing-notice";
import { useInstallers } from "./use-installers";

interface DeleteWithListing {
  /** True once the canvas is deleted, false when the dialog has to ask again. A failure is the caller's to tell. */
  readonly deleteCanvas: () => Promise<boolean>;
  readonly isDeleting: boolean;
  readonly canConfirm: boolean;
  /** Stands between the dialog's text and its buttons. */
  readonly listingNotice: ReactNode;
  readonly removesListing: boolean;
  readonly deletesInstallations: boolean;
}

/** A listing of which only the refused deletion told. */
interface FoundListing {
  readonly template_canvas_id: string;
  readonly installer_user_ids: readonly string[];
}

/** Deletes a canvas, and asks what becomes of its listing in the Marketplace and of the copies installed from there. */
export function useDeleteWithListing(
  canvas: Canvas,
  { open }: { readonly open: boolean },
): DeleteWithListing {
  const queryClient = useQueryClient();
  const [copies, setCopies] = useOpeningState<InstallerCopies>(open, "keep");
  const [found, setFound] = useOpeningState<FoundListing | null>(open, null);
  // An agent_template canvas is itself the listing; for other canvases it is the published one, if
  // there is any.
  const knownId = canvas.canvas_type === "agent_template" ? canvas.id : canvas.published_template_canvas_id;
  // Once a refusal has told of a listing, its data is used instead and the lookup is switched off.
  const lookup = useInstallers(knownId, open && !found);
  const { mutateAsync, isPending } = useApiMutation("delete", "/canvas/{canvas_id}");

  // A found listing comes first. A known one that is gone counts as none, so the deletion is then
  // sent without flags.
  const listingId = found?.template_canvas_id ?? (lookup.isGone ? null : knownId);
  // A refusal may name a person twice; useInstallers already removes duplicates from its own list.
  const installerUserIds = found ? [...new Set(found.installer_user_ids)] : lookup.installerUserIds;
  const removesListing = Boolean(listingId);
  // "delete" may still be held from the choice, but counts only while there is a listing with
  // installers.
  const deletesInstallations = removesListing && installerUserIds.length > 0 && copies === "delete";
  const isChecking = !found && lookup.isChecking;
  const hasFailed = !found && lookup.hasFailed;

  const deleteCanvas = async () => {
    const query = removesListing && {
      delete_marketplace_listing: true,
      ...(deletesInstallations && { delete_marketplace_installations: true }),
    };
    try {
      await mutateAsync({ params: { path: { canvas_id: canvas.id }, ...(query && { query }) } });
    } catch (error) {
      // Only a deletion sent without the listing flag can lead to a question. If the flag was
      // sent, any error is thrown on, so the dialog cannot ask in circles.
      const listing = removesListing ? null : listingOfFailure(error);
      if (!listing) throw error;
      // Storing the listing makes removesListing true on the next render, which draws the notice
      // and adds the flag to the next attempt.
      setFound(listing);
      return false;
    }
    // Not awaited: the canvas is already deleted, and the caller need not wait for lists to be
    // read again.
    if (removesListing) void invalidatePublicationQueries(queryClient);
    return true;
  };

  return {
    deleteCanvas,
    isDeleting: isPending,
    canConfirm: !isChecking && !hasFailed,
    listingNotice: removesListing ? (
      <ListingNotice
        installerUserIds={installerUserIds}
        isChecking={isChecking}
        hasFailed={hasFailed}
        copies={copies}
        onCopiesChange={setCopies}
        disabled={isPending}
      />
    ) : null,
    removesListing,
    deletesInstallations,
  };
}

function listingOfFailure(error: unknown): FoundListing | null {
  // The cast checks nothing at run time; it relies on this error code coming with a listing id and
  // installer ids.
  return getErrorCode(error) === "marketplace_listing_exists" ? (getErrorData(error) as FoundListing) : null;
}
