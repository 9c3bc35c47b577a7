/** What the skills page understands in its address. */
export const skillsPageSearchValues = {
  status: ["installed", "library", "discovery", "builtin"],
  sort_by: ["updated_at", "install_count", "title"],
} as const;
