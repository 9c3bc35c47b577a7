/*
 * Asks for a title, creates a wiki page and leads to it. The form keeps just the two typed texts;
 * the section's label, its error and whether the form may be sent are derived from them at each
 * render. No separate request makes a section: a new one differs only in that its label comes from
 * the typed name. While the request runs, the dialog's own controls neither close it nor send
 * again; if it fails, a toast says so and the texts are still there.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type FormEvent, useState } from "react";
import type { WikiSection } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { entityTypeError, entityTypeFromName } from "@/shared/wiki/entity-types";

/** The service keeps no longer titles. */
const TITLE_MAX_LENGTH = 200;

/** Where the page goes: a section of its own, or one that is there. */
export type NewWikiPageTarget =
  { readonly kind: "new-section" } | { readonly kind: "section"; readonly section: WikiSection };

interface CreateWikiPageDialogProps {
  readonly target: NewWikiPageTarget;
  /** Nothing for the default wiki. */
  readonly wikiKey: string | undefined;
  /**
   * Called on cancel and after success. The caller must then stop drawing the dialog, since
   * nothing in here hides it.
   */
  readonly onClose: () => void;
}

/** Asks for a new page's title, and for the name of its section if that is new, too. Open for as long as it is drawn. */
export function CreateWikiPageDialog({ target, wikiKey, onClose }: CreateWikiPageDialogProps) {
  // Both texts live as long as the dialog is mounted, so one that is drawn anew starts empty.
  const [sectionName, setSectionName] = useState("");
  const [title, setTitle] = useState("");
  const { create, isCreating } = useCreateWikiPage(onClose);

  const isNewSection = target.kind === "new-section";
  // Derived rather than stored, so that the label can't fall behind the name while somebody types.
  const entityType = isNewSection ? entityTypeFromName(sectionName) : entityTypeOf(target.section);
  // An empty label isn't reported as an error, so the field isn't marked invalid before anybody
  // has typed; `canSubmit` tests for it separately.
  const sectionError = isNewSection && entityType ? entityTypeError(entityType) : undefined;
  // A title of blanks alone counts as empty, because `submit` sends it trimmed.
  const canSubmit = title.trim() !== "" && entityType !== "" && !sectionError && !isCreating;

  const submit = (event: FormEvent) => {
    // Without this the browser would send the form itself and load a page anew, and the request's
    // result would be lost.
    event.preventDefault();
    // Tested here as well as on the button, so that sending doesn't rest on how the button is
    // drawn. A failed request is handled within `create`, so its promise needn't be awaited.
    if (canSubmit) void create({ title: title.trim(), entity_type: entityType, wiki: wikiKey });
  };

  return (
    <Dialog open onOpenChange={(isOpen) => !isOpen && !isCreating && onClose()}>
      <DialogContent className="sm:max-w-md" showCloseButton={!isCreating}>
        <DialogHeader>
          <DialogTitle className="wrap-anywhere">
            {isNewSection ? "New wiki section" : `New page in ${target.section.title}`}
          </DialogTitle>
          <DialogDescription className="wrap-anywhere">
            {isNewSection
              ? "Sections group related wiki pages. Start the new section with its first page."
              : `Create a new page in ${target.section.title}.`}{" "}
            If you leave the page empty, Wiki Maintainer fills it from what Korvel already knows on its first
            run at least an hour after you create it. If nothing reliable turns up, the page stays empty for
            you to write.
          </DialogDescription>
        </DialogHeader>
        <form className="flex flex-col gap-4" onSubmit={submit}>
          {isNewSection && (
            <SectionNameField
              name={sectionName}
              onNameChange={setSectionName}
              entityType={entityType}
              error={sectionError}
            />
          )}
          <div className="flex flex-col gap-1.5">
            <Label htmlFor="wiki-page-title">{isNewSection ? "First page title" : "Page title"}</Label>
            <Input
              id="wiki-page-title"
              value={title}
              maxLength={TITLE_MAX_LENGTH}
              autoComplete="off"
              placeholder="e.g. Acme"
              analyticsId="wiki-create-page-title"
              analyticsCategory="wiki"
              onChange={(event) => setTitle(event.target.value)}
            />
          </div>
          <DialogFooter>
            <Button
              variant="outline"
              size="sm"
              disabled={isCreating}
              onClick={onClose}
              analyticsId="wiki-create-cancel"
              analyticsCategory="wiki"
            >
              Cancel
            </Button>
            <Button
              type="submit"
              size="sm"
              disabled={!canSubmit}
              analyticsId={isNewSection ? "wiki-create-section-submit" : "wiki-create-page-submit"}
              analyticsCategory="wiki"
            >
              {isCreating && <Icon name="IconLoader" size={14} className="animate-spin" />}
              {isCreating ? "Creating..." : isNewSection ? "Create section" : "Create page"}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  );
}

interface SectionNameFieldProps {
  readonly name: string;
  readonly onNameChange: (name: string) => void;
  /**
   * Shown below the field as the label its pages will get, until an error takes its place; while
   * it is empty, nothing is shown.
   */
  readonly entityType: string;
  readonly error: string | undefined;
}

/**
 * The paragraph below the field is drawn even when it has no text, because screen readers announce
 * changes in a live region reliably only if it was there before them. `aria-describedby` ties the
 * same text to the field.
 */
function SectionNameField({ name, onNameChange, entityType, error }: SectionNameFieldProps) {
  return (
    <div className="flex flex-col gap-1.5">
      <Label htmlFor="wiki-section-name">Section name</Label>
      <Input
        id="wiki-section-name"
        value={name}
        autoComplete="off"
        placeholder="e.g. Customers"
        aria-invalid={error !== undefined}
        aria-describedby="wiki-section-note"
        analyticsId="wiki-create-section-name"
        analyticsCategory="wiki"
        onChange={(event) => onNameChange(event.target.value)}
      />
      <p id="wiki-section-note" aria-live="polite" className="wrap-anywhere text-muted-foreground text-xs">
        {error ? (
          <span className="text-destructive">{error}</span>
        ) : (
          entityType && `Pages in this section use the label “${entityType}”.`
        )}
      </p>
    </div>
  );
}

function entityTypeOf({ entity_type, title }: WikiSection): string {
  // Only null or undefined falls back to the title. An empty string would be kept, and `canSubmit`
  // would then stay false.
  return entity_type ?? entityTypeFromName(title);
}

function useCreateWikiPage(onCreated: () => void) {
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  const request = useApiMutation("post", "/wiki/pages");
  // Known by the next key already, so that a second Enter creates no second page.
  const [isCreating, setIsCreating] = useState(false);

  const create = async (body: { title: string; entity_type: string; wiki: string | undefined }) => {
    setIsCreating(true);
    // Taken before the first `await`, at the moment the page is asked for, and used only once the
    // answer is there.
    const navigate = navigateFromHere();
    try {
      const { data } = await request.mutateAsync({ body });
      // Queries match by the start of their key, so entries whose keys go on after these are
      // marked stale as well. With nothing fetched again, there is nothing to wait for.
      for (const path of ["/wiki/landing", "/wiki/pages"] as const) {
        // The wiki is out of sight by then, and is read again when somebody comes back.
        void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", path), refetchType: "none" });
      }
      // Comes after the request, so a refused page leaves the dialog open, and before the
      // navigation, so the dialog needn't wait for the next page to load.
      onCreated();
      // Still within the `try`: a navigation that fails is shown in a toast too, although the page
      // exists by then.
      await navigate({ to: "/m/$canvasId", params: { canvasId: data.id } });
    } catch (error) {
      showErrorToast(error);
      // Set back on failure only, to allow another attempt. After success it stays true, so the
      // form can't be sent again while the dialog goes away.
      setIsCreating(false);
    }
  };
  return { create, isCreating };
}
