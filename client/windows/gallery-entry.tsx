/*
 * Mounts the gallery in the page's root element, and nothing where that is absent.
 */
import "@/client/styles/global.css";
import { createRoot } from "react-dom/client";
import { GalleryRoot } from "@/client/gallery/gallery-root";

const container = document.getElementById("root");
if (container) createRoot(container).render(<GalleryRoot />);
