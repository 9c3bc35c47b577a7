/*
 * Hands the root element to the boot that secondary windows share, with a window type and page,
 * and throws when it is absent.
 */
import "@/client/styles/global.css";
import { GlobalAskPage } from "@/client/home/global-ask/global-ask-page";
import { bootSecondaryWindow } from "@/client/shell/boot/secondary/boot-secondary-window";

const container = document.getElementById("root");
if (!container) throw new Error("Failed to find the Global Ask Korvel root element");
void bootSecondaryWindow(container, { windowType: "global-ask", Page: GlobalAskPage });
