/*
 * Offers a tile that opens the automation templates dialog, whose code is loaded on demand. Until
 * the module is in state, a plain tile loads it on pointer, focus or press; only a press stores
 * and opens it. From then on the dialog component is rendered with the tile as its trigger, and
 * `isOpen` drives it.
 */
import { useState } from "react";
import { Badge } from "@/client/kit/basics/badge";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { lateModule } from "@/client/kit/late-module";
import { TILE_CLASSES } from "./tile-classes";

const templates = lateModule(() => import("@/client/automations/create/automations-templates-dialog"));

/** Has the dialog there before it is asked for. Pressing the tile tries again. */
const prepare = () => void templates.load().catch(() => {});

/** Opens the dialog in which automations begin, over the page. */
export function CreateAutomationTile() {
  const [dialog, setDialog] = useState<Awaited<ReturnType<typeof templates.load>>>();
  const [isOpen, setIsOpen] = useState(false);
  if (!dialog) {
    // Both states are set together, so the dialog first appears already open and the press that
    // loaded it isn't lost. A failed load shows a toast and leaves the plain tile in place.
    // `prepare` swallows the same failure, because nobody has asked for the dialog yet.
    const open = () =>
      void templates.load().then((module) => {
        setDialog(module);
        setIsOpen(true);
      }, showErrorToast);
    return <Tile onPointerEnter={prepare} onFocus={prepare} onClick={open} />;
  }
  return (
    <dialog.AutomationsTemplatesDialog
      isOpen={isOpen}
      setIsOpen={setIsOpen}
      customTrigger={<Tile />}
      // The page's address never asked for the dialog.
      onClose={() => {}}
    />
  );
}

/**
 * As a trigger the tile is handed props by the dialog. They are spread first, so handlers get
 * through while the fixed look and analytics ids win; a passed `className` is dropped.
 */
function Tile({ className: _, ...props }: ButtonProps) {
  return (
    <Button
      {...props}
      variant="outline"
      analyticsId="home-create-automation"
      analyticsCategory="home-suggested-prompts"
      className={TILE_CLASSES}
    >
      <Icon name="IconPlayCircle" className="shrink-0 text-icon-stroke" />
      <span className="truncate">Create an automation</span>
      <Badge variant="outline" size="sm">
        New
      </Badge>
    </Button>
  );
}
