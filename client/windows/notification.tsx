/*
 * Boots the notification page through the shared secondary boot; without a root element nothing
 * happens and no error is thrown.
 */
import "@/client/styles/global.css";
import { NotificationWindowPage } from "@/client/meetings/notification/notification-window-page";
import { bootSecondaryWindow } from "@/client/shell/boot/secondary/boot-secondary-window";

const container = document.getElementById("root");
if (container)
  void bootSecondaryWindow(container, { windowType: "notification", Page: NotificationWindowPage });
