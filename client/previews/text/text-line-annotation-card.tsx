/*
 * Draws one finished comment as two buttons, a large one that opens it for editing and a small one
 * that deletes it. It keeps no state: TextLineAnnotations passes in the text and decides what both
 * actions do.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

const ANALYTICS_CATEGORY = "canvas-attachment-panel";

interface TextLineAnnotationCardProps {
  /** Which lines the comment is on. */
  readonly label: string;
  /**
   * Line breaks in it are kept when it is drawn, and long words are broken to fit.
   */
  readonly body: string;
  readonly onEdit: () => void;
  readonly onDelete: () => void;
}

/** A comment that waits to be sent, below the lines it is on. */
export function TextLineAnnotationCard({ label, body, onEdit, onDelete }: TextLineAnnotationCardProps) {
  // The buttons are siblings, since HTML allows no button within a button. Delete lies over the
  // corner of the other, whose right padding keeps the text clear of it.
  return (
    <div data-text-line-annotation-card="" className="posthog-sensitive group/card relative cursor-auto">
      <Button
        variant="outline"
        size="fitContent"
        title="Edit comment"
        analyticsId="edit-text-line-annotation"
        analyticsCategory={ANALYTICS_CATEGORY}
        className="w-full flex-col items-start gap-0.5 whitespace-normal rounded-lg py-2 pr-9 pl-2.5 text-left font-normal"
        onClick={onEdit}
      >
        <span className="text-muted-foreground text-xs">{label}</span>
        <span className="whitespace-pre-wrap text-sm wrap-anywhere">{body}</span>
      </Button>
      <Button
        variant="ghost"
        size="iconXs"
        title="Delete comment"
        aria-label="Delete comment"
        analyticsId="delete-text-line-annotation"
        analyticsCategory={ANALYTICS_CATEGORY}
        className="absolute top-1.5 right-1.5 text-icon-stroke"
        onClick={onDelete}
      >
        <Icon name="IconTrashCan" size={14} />
      </Button>
    </div>
  );
}
