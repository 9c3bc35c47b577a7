/*
 * Picks the view for a canvas attachment by the type of its data: a file preview, an app preview
 * that is loaded late, or a card for an external reference or context resource. The data first
 * passes through `shownAttachmentData`, and nothing is rendered when that yields none. Addresses
 * on the cards go through `webAddress`, which decides whether they become links or not.
 */
import type { ComponentProps, ReactNode } from "react";
import type { CanvasAttachment } from "@/api/types";
import type { AppPreview } from "@/client/apps/running/app-preview";
import { ExternalReferenceIcon } from "@/client/canvas/tabs/attachment-icon";
import { shownAttachmentData } from "@/client/canvas/tabs/canvas-attachments";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { lateModule } from "@/client/kit/late-module";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { LatePreview } from "@/client/previews/files/late-preview";
import { checkAddress } from "@/shared/address/check-address";
import { AttachmentFileView } from "./attachment-file-view";

/**
 * The import above is for types only, so the app preview's code is fetched through this import and
 * not along with this module.
 */
const appPreview = lateModule(() => import("@/client/apps/running/app-preview"));

interface AttachmentContentViewProps {
  readonly attachment: Pick<CanvasAttachment, "data" | "name">;
}

/** Shows the file, app or link that is attached to a canvas. */
export function AttachmentContentView({ attachment: { data: anyData, name } }: AttachmentContentViewProps) {
  const data = shownAttachmentData(anyData);
  switch (data?.type) {
    // Covers data that is absent as a whole, because `data?.type` is then undefined.
    case undefined:
      return null;
    case "file":
      // An empty name counts as none, so the label falls back to the file's own name, and for an
      // app to "App".
      return <AttachmentFileView file={data.file} label={name || data.file.filename} />;
    case "app":
      return <LateAppPreview appId={data.app.id} name={name || "App"} />;
    case "external_reference": {
      const { display_icon, origin_label, origin_url, display_subtitle } = data.external_reference;
      // When this is undefined, the card keeps its label and subtitle and just lacks the button to
      // open the original.
      const address = webAddress(origin_url);
      return (
        <ReferenceCard>
          <div className="flex items-center gap-2">
            <ExternalReferenceIcon icon={display_icon} className="size-5 text-icon-stroke" />
            <p className="min-w-0 flex-1 font-medium wrap-anywhere">{origin_label}</p>
            {address && (
              <Tooltip content="Open original">
                <ExternalLink
                  href={address}
                  aria-label="Open original"
                  variant="ghost"
                  size="iconXs"
                  analyticsId="attachment-external-ref-link"
                  analyticsCategory="canvas-panel-attachment"
                >
                  <Icon name="IconArrowUpRight" className="text-icon-stroke" />
                </ExternalLink>
              </Tooltip>
            )}
          </div>
          {display_subtitle && <p className="text-secondary-foreground wrap-anywhere">{display_subtitle}</p>}
        </ReferenceCard>
      );
    }
    case "context_resource": {
      const { title, url, source } = data.context_resource;
      // Kept apart from `url`: the link leads to the checked address but shows the text as it was
      // given. A `url` that fails the check is still shown, as plain text, so the reader can see
      // what was attached.
      const address = webAddress(url);
      return (
        <ReferenceCard>
          {title && <p className="font-medium wrap-anywhere">{title}</p>}
          {url &&
            (address ? (
              <ExternalLink
                href={address}
                analyticsId="attachment-context-resource-link"
                analyticsCategory="canvas-panel-attachment"
                className="inline whitespace-normal text-sm wrap-anywhere"
              >
                {url}
              </ExternalLink>
            ) : (
              <p className="text-secondary-foreground wrap-anywhere">{url}</p>
            ))}
          {source && <p className="text-muted-foreground text-xs">{source}</p>}
        </ReferenceCard>
      );
    }
  }
}

/**
 * Takes its props from the preview's type, so the two can't drift apart although the component
 * itself arrives later.
 */
function LateAppPreview(props: ComponentProps<typeof AppPreview>) {
  return <LatePreview source={appPreview}>{({ AppPreview }) => <AppPreview {...props} />}</LatePreview>;
}

/**
 * The outer box scrolls and the inner one is the card, so a long text doesn't push the panel
 * beyond its height.
 */
function ReferenceCard({ children }: { readonly children: ReactNode }) {
  return (
    <div className="min-h-0 flex-1 overflow-y-auto p-4.5">
      <div className="posthog-sensitive mx-auto flex max-w-xl flex-col items-start gap-2 rounded-lg border border-border bg-card p-3 text-sm *:max-w-full *:first:w-full">
        {children}
      </div>
    </div>
  );
}

/** Any other address is text: it might run code, or lead into the client. */
function webAddress(address: string | null | undefined): string | undefined {
  // Null, undefined and the empty string skip the check and give undefined.
  const checked = address ? checkAddress(address) : undefined;
  // Returns the `href` from the check, not the string that came in, so what is linked is what was
  // checked.
  return checked?.kind === "web" ? checked.href : undefined;
}
