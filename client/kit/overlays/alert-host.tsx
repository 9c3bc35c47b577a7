/*
 * Draws the alert held in a shared atom and leads buttons, Escape and shortcut keys into two
 * functions, `confirm` and `cancel`. The identity of the `options` object stands for the alert: it
 * marks which alerts are busy and keeps a late cancel from closing a newer one. So each alert
 * needs an options object of its own, and copying it on the way would break both. While an alert's
 * action runs, neither function does anything for it.
 */
import { useAtom } from "jotai";
import { type KeyboardEvent, type ReactNode, useRef, useState } from "react";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { isMacPlatform } from "@/client/core/device/device";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from "./alert-dialog";
import { alertKeyAction } from "./alert-keys";
import { type AlertOptions, alertStateAtom } from "./global-alert";

/**
 * Both are announced, since the key handler takes Meta and Control alike on every platform.
 */
const CONFIRM_KEYS = { enter: "Enter", "mod-enter": "Meta+Enter Control+Enter" };
const CANCEL_KEYS = { enter: "Enter", backspace: "Backspace" };
const CANCEL_HINTS = { enter: "↵", backspace: "⌫" };

/** Shows the window's one alert. Mounted once. */
export function AlertHost() {
  const [{ isOpen, type, title, options }, setAlert] = useAtom(alertStateAtom);
  // An alert can be shown while the action of another still runs: each is busy by itself.
  const [busyAlerts, setBusyAlerts] = useState<readonly AlertOptions[]>([]);
  const popup = useRef<HTMLDivElement>(null);
  // While the action of "Share the canvas?" waits for "With guests too?", only the first is in the
  // list, so the second can be answered.
  const isPending = busyAlerts.includes(options);
  const hasShortcut = Boolean(options.confirmShortcut || options.secondaryShortcut);

  const confirm = async () => {
    // A shortcut doesn't pass through the disabled button, so it has to be stopped here.
    if (isPending) return;
    setBusyAlerts((alerts) => [...alerts, options]);
    try {
      // Inside the `try`, an action that throws at once is treated like one whose promise rejects.
      await options.onConfirm?.();
    } catch (error) {
      // Not thrown again: callers drop this promise with `void`, and the alert stays open for
      // another try.
      reportException(error);
    } finally {
      // Works on the latest list, as others may have been added or removed during the wait. With
      // two busy alerts, the end of one leaves the other in it.
      setBusyAlerts((alerts) => alerts.filter((alert) => alert !== options));
    }
  };

  const cancel = () => {
    if (isPending) return;
    options.onCancel?.();
    // `onCancel` has run by now and may have asked for another alert, whose options differ: that
    // one stays open. Otherwise only `isOpen` changes, so the title and buttons keep their text.
    setAlert((alert) => (alert.options === options ? { ...alert, isOpen: false } : alert));
  };

  const handleKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // A key that something in the alert's content has already handled isn't an answer.
    if (event.defaultPrevented) return;
    const action = alertKeyAction(
      {
        key: event.key,
        hasMod: event.metaKey || event.ctrlKey,
        hasShiftOrAlt: event.shiftKey || event.altKey,
        isComposing: event.nativeEvent.isComposing,
        isOnButton: event.target instanceof Element && event.target.closest("button") !== null,
      },
      options,
    );
    if (!action) return;
    // Mod+Enter counts on a button too. Without this, the same press could also set off the
    // focused button, such as Cancel.
    event.preventDefault();
    if (action === "confirm") void confirm();
    else cancel();
  };

  // With a shortcut the popup itself takes the first focus. Were it on Cancel, a plain Enter would
  // press that button instead of confirming.
  return (
    <AlertDialog open={isOpen} onOpenChange={(open) => !open && cancel()}>
      <AlertDialogContent
        ref={popup}
        className={cn("sm:max-w-md", options.className)}
        initialFocus={hasShortcut ? popup : undefined}
        onKeyDown={hasShortcut ? handleKeyDown : undefined}
      >
        <AlertDialogHeader>
          <AlertDialogTitle>{title}</AlertDialogTitle>
          {options.description && <AlertDialogDescription>{options.description}</AlertDialogDescription>}
        </AlertDialogHeader>
        {options.content}
        <AlertDialogFooter>
          {type !== "info" && (
            <AlertDialogCancel
              disabled={isPending}
              aria-keyshortcuts={options.secondaryShortcut && CANCEL_KEYS[options.secondaryShortcut]}
            >
              {options.cancelLabel || "Cancel"}
              {options.secondaryShortcut && <KeyHint>{CANCEL_HINTS[options.secondaryShortcut]}</KeyHint>}
            </AlertDialogCancel>
          )}
          <AlertDialogAction
            variant={type === "destructive" ? "destructive" : "primary"}
            analyticsId={`alert-${type}-confirm`}
            analyticsCategory="alert"
            disabled={isPending}
            aria-keyshortcuts={options.confirmShortcut && CONFIRM_KEYS[options.confirmShortcut]}
            onClick={(event) => {
              // Keeps the click from closing the alert by itself, before the action has ended.
              event.preventDefault();
              void confirm();
            }}
          >
            {isPending && <Icon name="IconLoader" className="animate-spin" />}
            {(isPending && options.confirmPendingLabel) || options.confirmLabel || "OK"}
            {options.confirmShortcut && !isPending && (
              <KeyHint>
                {options.confirmShortcut === "mod-enter" && (isMacPlatform() ? "⌘" : "Ctrl")}↵
              </KeyHint>
            )}
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}

/**
 * Hidden from assistive technology so that the glyph stays out of the button's name;
 * `aria-keyshortcuts` tells the keys there.
 */
function KeyHint({ children }: { children: ReactNode }) {
  return (
    <span aria-hidden className="text-xs">
      {children}
    </span>
  );
}
