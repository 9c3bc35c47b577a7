/** How long texts of their kind can be for the service, in characters. Fields that save while somebody types end there. */
export const MAX_DESCRIPTION_LENGTH = 2000;
/** What the assistant keeps in mind for a person, an organization or a folder. */
export const MAX_STANDING_INSTRUCTIONS_LENGTH = 100_000;
