/*
 * Covers a template's card with an empty button that opens the listing in a dialog. The button
 * fills its nearest positioned ancestor, and having no text it takes its name from the label.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { Dialog, DialogContent, DialogTrigger } from "@/client/kit/overlays/dialog";
import { templateName } from "@/client/marketplace/browse/template/template-look";
import { TEMPLATES_CATEGORY } from "@/client/things/publication/install/templates-category";
import { MarketplaceListing } from "./marketplace-listing";

/** Makes a template's card open what the template does, and leaves the card's other controls their clicks. */
export function MarketplaceListingDialog({ template }: { readonly template: Canvas }) {
  // Held here so that both the dialog itself and the listing inside can close it, the latter
  // through onClose.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Dialog open={isOpen} onOpenChange={setIsOpen}>
      <DialogTrigger
        variant="base"
        size="fitContent"
        data-slot="cover-link"
        aria-label={`Preview ${templateName(template)}`}
        analyticsId="preview-agent-template"
        analyticsCategory={TEMPLATES_CATEGORY}
        className="absolute inset-0 rounded-[inherit] active:translate-none active:scale-none"
      />
      <DialogContent className="max-w-2xl">
        <MarketplaceListing template={template} onClose={() => setIsOpen(false)} />
      </DialogContent>
    </Dialog>
  );
}
