import "@/client/styles/global.css";
