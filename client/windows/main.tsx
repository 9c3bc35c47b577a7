import "@/client/styles/global.css";
import { createRoot } from "react-dom/client";

const container = document.getElementById("root");
if (container) createRoot(container).render(<main>Korvel</main>);
