/*
 * Offers a button for each sort of toast. The two records map a button's label to the function
 * that shows the toast, and `Toasts` turns their entries into buttons in the order they are
 * written. The loading toast stands apart, because it takes two calls with a pause between them.
 */
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import {
  showErrorToast,
  showInfoToast,
  showLoadingToast,
  showSuccessToast,
  showWarningToast,
} from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";

const CANVAS_ID = "memo_01h455vb4pex5vsknk084sn02q";

/**
 * The keys serve as button labels and as React keys, so they have to differ within a record. Each
 * value is a function, so nothing is shown until its button is pressed.
 */
const kinds: Record<string, () => void> = {
  Information: () => showInfoToast("Your export is being prepared. We send you a mail when it is ready."),
  Success: () => showSuccessToast("Link copied"),
  // The asterisks are Markdown for bold text.
  Warning: () => showWarningToast("This recording stops in **five minutes**."),
  // There is no error object here, so the second argument is the only text. The entry below does
  // the reverse: it passes an error with a `detail` list and no text.
  Error: () => showErrorToast(undefined, "Failed to update channels"),
  "A service's error": () =>
    showErrorToast({
      detail: [{ loc: ["body"], type: "too_long", msg: "value is too long", input: "Launch plan" }],
    }),
};

/**
 * These vary the options: description, duration, icon, action and close button. Several
 * descriptions are Markdown, so their line breaks and bars are part of the syntax.
 */
const texts: Record<string, () => void> = {
  "Canvas id": () =>
    showSuccessToast(`Created ${CANVAS_ID}`, { description: "Open it, or find it in [recents](/home)." }),
  // It has a fixed id, unlike its neighbours, and an endless duration. Its action only shows
  // another toast; nothing is reloaded.
  Action: () =>
    showInfoToast("New version available", {
      id: "new-version",
      duration: "INFINITE",
      icon: <Icon name="IconSparkle" className="text-link" />,
      action: { label: "Reload", onClick: () => showInfoToast("Reloaded") },
    }),
  List: () =>
    showWarningToast("Three people can't open this canvas", {
      description: "- Ana Ruiz\n- Ben Okafor\n- Chiara Moretti",
      duration: "LONG",
    }),
  "Long address": () =>
    showErrorToast(
      "Could not reach https://files.example.com/uploads/2031/03/14/a-very-long-name-without-any-blank-that-would-widen-the-toast.pdf?signature=0123456789abcdef0123456789abcdef",
    ),
  Table: () =>
    showInfoToast("Credits used", {
      description:
        "| Person | Monday | Tuesday | Wednesday | Thursday |\n| --- | --- | --- | --- | --- |\n| Ana Ruiz | 120 | 98 | 143 | 87 |",
      duration: "LONG",
    }),
  "No icon, no close button": () =>
    showInfoToast("Saved", { icon: null, closable: false, duration: "SHORT" }),
};

function Toasts() {
  return (
    <>
      <Specimen title="Kinds" note="They wait while the pointer rests on them. F6 leads the keyboard there.">
        {Object.entries(kinds).map(([name, show]) => (
          <Button key={name} variant="outline" size="sm" onClick={show}>
            {name}
          </Button>
        ))}
        <Button variant="outline" size="sm" onClick={importNotes}>
          Loading, then done
        </Button>
      </Specimen>
      <Specimen title="With more than a line">
        {Object.entries(texts).map(([name, show]) => (
          <Button key={name} variant="outline" size="sm" onClick={show}>
            {name}
          </Button>
        ))}
      </Specimen>
    </>
  );
}

/**
 * The id of the loading toast goes into the success toast 2.5 seconds later, which ties the two
 * together. Without it the second call would know nothing of the first. The timer doesn't belong
 * to the view, so it also fires after the section is left.
 */
function importNotes() {
  const id = showLoadingToast("Importing notes…");
  setTimeout(() => showSuccessToast("12 notes imported", { id }), 2500);
}

export default { title: "Toasts", view: Toasts };
