/*
 * Frames the feedback form in a dialog and ties each form to one opening. The title and
 * description fill the header, the other options pass through to the form, and closing and sending
 * are reported back to the owner.
 */
import type { FeedbackDialogOptions } from "@/client/core/ui/feedback-dialog";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { FeedbackForm } from "./feedback-form";

interface FeedbackDialogProps {
  /** Each opening has its own, and its own form. */
  readonly id: number;
  readonly isOpen: boolean;
  readonly options: FeedbackDialogOptions;
  readonly onClose: () => void;
  readonly onSubmitted: (id: number) => void;
}

/**
 * The id is the key of the form: a new one mounts a form with fresh state, while closing keeps the
 * id. It is also bound into onSubmitted, so a late success names the opening it belongs to.
 */
export function FeedbackDialog({ id, isOpen, options, onClose, onSubmitted }: FeedbackDialogProps) {
  const { title = "Feedback", description = "Write to the people who make Korvel.", ...form } = options;
  return (
    <Dialog open={isOpen} onOpenChange={onClose}>
      <DialogContent showCloseButton={false}>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription className="sr-only">{description}</DialogDescription>
        </DialogHeader>
        <FeedbackForm
          key={id}
          {...form}
          title={title}
          onClose={onClose}
          onSubmitted={() => onSubmitted(id)}
        />
      </DialogContent>
    </Dialog>
  );
}
