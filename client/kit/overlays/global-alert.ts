import { atom, useSetAtom } from "jotai";
import type { ReactNode } from "react";

export type AlertType = "info" | "confirm" | "destructive";

export interface AlertOptions {
  description?: ReactNode;
  /** Stands between the description and the buttons. */
  content?: ReactNode;
  confirmLabel?: string;
  cancelLabel?: string;
  /** Shown on the confirm button while `onConfirm` runs. */
  confirmPendingLabel?: string;
  confirmShortcut?: "enter" | "mod-enter";
  /** The key that cancels. */
  secondaryShortcut?: "enter" | "backspace";
  className?: string;
  /** The alert stays open until this has finished, and open for another try when it fails. */
  onConfirm?: () => unknown;
  onCancel?: () => void;
}

export interface AlertState {
  isOpen: boolean;
  type: AlertType;
  title: string;
  /** A record of its own for every alert shown: it tells one alert from the next. */
  options: AlertOptions;
}

/** The window's one alert. It keeps its texts after closing, for as long as it fades. */
export const alertStateAtom = atom<AlertState>({ isOpen: false, type: "info", title: "", options: {} });

/** Asks the user through the window's one alert; each answer is true when the user confirmed. */
export function useAlert() {
  const setAlert = useSetAtom(alertStateAtom);

  const show = (type: AlertType, title: string, options: AlertOptions = {}): Promise<boolean> =>
    new Promise((resolve) => {
      let isSettled = false;
      const settle = (isConfirmed: boolean) => {
        resolve(isConfirmed);
        // By now another alert may stand in this one's place; that one stays.
        setAlert((alert) => (alert.options === shownOptions ? { ...alert, isOpen: false } : alert));
      };
      const shownOptions: AlertOptions = {
        ...options,
        onConfirm: async () => {
          if (isSettled) return;
          isSettled = true;
          try {
            await options.onConfirm?.();
          } catch (error) {
            isSettled = false;
            throw error;
          }
          settle(true);
        },
        onCancel: () => {
          if (isSettled) return;
          isSettled = true;
          options.onCancel?.();
          settle(false);
        },
      };
      setAlert({ isOpen: true, type, title, options: shownOptions });
    });

  return {
    /** Tells something that only needs to be read. */
    showAlert: (title: string, options?: AlertOptions) => show("info", title, options),
    showConfirmAlert: (title: string, options?: AlertOptions) =>
      show("confirm", title, { ...options, confirmLabel: options?.confirmLabel ?? "Confirm" }),
    showDestructiveAlert: (title: string, options?: AlertOptions) =>
      show("destructive", title, { ...options, confirmLabel: options?.confirmLabel ?? "Delete" }),
    /** Closes the alert without an answer. */
    closeAlert: () => setAlert((alert) => ({ ...alert, isOpen: false })),
  };
}
