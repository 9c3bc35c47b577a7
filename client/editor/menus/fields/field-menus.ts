import { channelSelectorMenu } from "./channels/channel-selector-menu";
import { dateTimePickerMenu } from "./dates/date-time-picker-menu";
import { typeaheadMenu } from "./options/typeahead-menu";
import { scheduleMenu } from "./schedule/schedule-menu";

/** The menus by which the fields of cards are changed. */
export const fieldMenus = [typeaheadMenu, dateTimePickerMenu, scheduleMenu, channelSelectorMenu];
