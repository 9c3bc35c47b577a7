import type { ReactNode } from "react";

/** How long a toast stays, in milliseconds. */
export const toastDurations = {
  SHORT: 2000,
  DEFAULT: 5000,
  LONG: 10_000,
  INFINITE: Number.POSITIVE_INFINITY,
} as const;

export interface ToastAction {
  readonly label: string;
  readonly onClick: () => void;
}

export interface ToastOptions<Text = ReactNode> {
  readonly description?: Text | undefined;
  /** A button under the text. It closes the toast once it has run. */
  readonly action?: ToastAction | undefined;
  readonly duration?: keyof typeof toastDurations | undefined;
  /** A toast takes the place of a visible one with the same id. */
  readonly id?: string | undefined;
  /** False leaves out the close button; the toast still expires. */
  readonly closable?: boolean | undefined;
  /** In place of the kind's own icon; null shows none. */
  readonly icon?: ReactNode;
  readonly className?: string | undefined;
}
