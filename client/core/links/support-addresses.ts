/** Where people look and ask when Korvel itself can't answer. Each deployment has its own. */
export const STATUS_PAGE_URL = "https://status.korvel.example";
export const SUPPORT_EMAIL = "support@korvel.example";
export const DOCUMENTATION_URL = "https://docs.korvel.example";
export const COMMUNITY_URL = "https://korvel.example/join-slack";
