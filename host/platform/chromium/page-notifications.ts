import type { Windows } from "../window";

interface Notification {
  readonly title: string;
  readonly body?: string;
  readonly onClick?: () => void;
}

/** Notifications by way of a page. What was shown can be clicked from the trial desk too. */
export class PageNotifications {
  shown: readonly Notification[] = [];
  readonly #windows: Windows;

  constructor(windows: Windows) {
    this.#windows = windows;
  }

  show(notification: Notification): void {
    this.shown = [...this.shown, notification];
    const { title, body, onClick } = notification;
    const given = `${JSON.stringify(title)}, ${JSON.stringify({ body })}`;
    const script = `new Promise((resolve) => {
      const shown = new Notification(${given});
      shown.onclick = () => resolve(true);
      shown.onclose = () => resolve(false);
    })`;
    this.#windows
      .all()[0]
      ?.page.run(script)
      .then((isClicked) => isClicked && onClick?.())
      // The page left before anybody clicked.
      .catch(() => {});
  }
}
