/*
 * Shows one template in a dialog: its header at once from what the list already knows, then its
 * triggers and instructions from a request of its own. Values of that request take precedence over
 * the list's as soon as they are there. The instructions wait for a second load as well, that of
 * the editor which displays them.
 */
import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { AgentTriggerCell } from "@/client/automations/shared/agent-trigger-cell";
import { useApiQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { DialogFooter, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { TemplateCreator } from "@/client/marketplace/browse/template/template-creator";
import {
  formatInstallCount,
  templateIcon,
  templateIconColors,
  templateName,
} from "@/client/marketplace/browse/template/template-look";
import { SkillTile } from "@/client/skills/cards/skill-card";
import { InstallTemplateButton } from "@/client/things/publication/install/install-template-button";
import { TEMPLATES_CATEGORY } from "@/client/things/publication/install/templates-category";

/**
 * The dynamic import keeps the editor out of the code that the page needs to start.
 */
const editor = lateModule(() => import("@/client/editor/canvas-editor/read-only-instructions-editor"));

interface MarketplaceListingProps {
  /** As the list has it. */
  readonly template: Canvas;
  /**
   * Passed on to the install button and not called here.
   */
  readonly onClose: () => void;
}

/** What a template does: when it starts and what it is told, before somebody installs it. */
export function MarketplaceListing({ template, onClose }: MarketplaceListingProps) {
  const { data, error, isFetching, refetch } = useApiQuery("get", "/canvas/{canvas_id}", {
    params: { path: { canvas_id: template.id }, query: { fields: ["install_stats"] } },
  });
  // An answer of another type counts as no detail, and the values below then come from the list.
  const detail = data?.data.type === "detailed" ? data.data : undefined;
  // The newer figure wins, even if it is 0, since ?? passes over null and undefined only. With 1
  // in the list and 2 in the detail, the header changes to "2 installs". Without a text the
  // separating dot goes, too.
  const installCount = formatInstallCount(detail?.install_count ?? template.install_count);
  // The empty defaults let the lengths be added before the detail is there. A sum of 0 leaves out
  // the whole section of triggers.
  const { triggers = [], channels = [] } = detail?.prompt_blueprint ?? {};

  // Only the middle gives way to an error. Header and footer can do with the list's template, so
  // it can be installed even when its detail fails to load. A copy that only the detail knows of
  // still reaches the button through installedId.
  return (
    <>
      <DialogHeader className="flex-row items-center gap-3">
        <SkillTile colors={templateIconColors(template)}>{templateIcon(template)}</SkillTile>
        <div className="flex min-w-0 flex-col gap-0.5">
          <DialogTitle className="wrap-anywhere">{templateName(template)}</DialogTitle>
          <div className="flex min-w-0 items-center gap-1.5 text-secondary-foreground text-xs">
            <TemplateCreator template={template} prefix="By " />
            {installCount && (
              <>
                <span>·</span>
                <span className="shrink-0">{installCount}</span>
              </>
            )}
          </div>
        </div>
      </DialogHeader>
      {error ? (
        <ErrorState
          error={error}
          title="Failed to load Marketplace listing"
          onRetry={() => void refetch()}
          isRetrying={isFetching}
          analyticsCategory={TEMPLATES_CATEGORY}
        />
      ) : (
        <>
          {triggers.length + channels.length > 0 && (
            <ListingSection title="Triggers">
              <AgentTriggerCell triggers={triggers} channels={channels} />
            </ListingSection>
          )}
          <ListingSection title="Instructions">
            <Instructions template={template} detail={detail} />
          </ListingSection>
        </>
      )}
      <DialogFooter>
        <InstallTemplateButton
          template={template}
          installedId={detail?.current_user_install_canvas_id ?? template.current_user_install_canvas_id}
          onClose={onClose}
        />
      </DialogFooter>
    </>
  );
}

function ListingSection({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  // The label gives the section an accessible name, which makes it a region that assistive
  // technology can find.
  return (
    <section aria-label={title} className="flex flex-col gap-2">
      <h3 className="font-medium text-secondary-foreground text-xs">{title}</h3>
      {children}
    </section>
  );
}

interface InstructionsProps {
  readonly template: Canvas;
  /** Once it is loaded. */
  readonly detail: Canvas | undefined;
}

function Instructions({ template, detail }: InstructionsProps) {
  const Editor = useLateModule(editor)?.ReadOnlyInstructionsEditor;
  // The detail and the editor load independently, and either may come last. The spinner fades in
  // after a delay of 300 ms, so a quick load passes without a flicker.
  if (!detail || !Editor) {
    return (
      <div className="flex min-h-24 items-center justify-center transition-opacity delay-300 starting:opacity-0">
        <Spinner />
      </div>
    );
  }
  // The list's content stands in only if the detail has null or none. An empty text in the detail
  // is kept, and one of mere spaces is trimmed to nothing, so both end in the message below.
  const instructions = (detail.content ?? template.content ?? "").trim();
  if (!instructions) return <p className="text-muted-foreground text-sm">No instructions added</p>;
  return <Editor canvas={detail} instructions={instructions} />;
}
