/*
 * Gathers the strings under which analytics events are logged, so that callers such as
 * AnalyticsHelper and MainMenuAnalyticsHelper share one spelling. The first group names events;
 * the second names parameters, with some fixed parameter values and placeholders among them.
 * AnalyticsLogger receives the strings, not the identifiers: renaming a constant changes nothing
 * in the logged data, but editing its text makes new entries appear under a different name.
 */
namespace Analytics;

/// <summary>The names of all analytics events and their parameters.</summary>
public static class AnalyticsKeys
{
    /// <summary>
    /// MainMenuAnalyticsHelper sends this through FirstTimeEvents.LogOnce, which is silent once the
    /// player's flag is set. The flag has its own key, so after a change to this text, players who
    /// already have the flag won't log the new name.
    /// </summary>
    public const string FIRST_TIME_MAIN_MENU_EVENT = "first_time_main_menu";
    public const string FIRST_TIME_PLAY_PRESSED_EVENT = "first_time_play_pressed";
    public const string GRANDMA_HOUSE_FIRST_TAP = "grandma_house_first_tap";
    public const string FIRST_TIME_HOME_BUTTON_PRESSED = "first_time_home_button_pressed";
    /// <summary>
    /// ButtonPressEvent logs this same name for whichever button it sits on; only BUTTON_NAME_PARAM
    /// tells the buttons apart.
    /// </summary>
    public const string BUTTON_PRESS_EVENT = "button_press";
    public const string DIY_OBJECT_CREATED_EVENT = "diy_object_created";
    public const string DIY_OBJECT_UPLOADED_EVENT = "diy_object_uploaded";
    /// <summary>
    /// Forms a pair with DIY_ONLINE_SCENE_EXIT. AnalyticsHelper sends both with the scene's name
    /// and id, so an entry can be matched to its exit.
    /// </summary>
    public const string DIY_ONLINE_SCENE_LOADED = "diy_online_scene_loaded";
    public const string DIY_ONLINE_SCENE_EXIT = "diy_online_scene_exit";
    public const string COZY_HOME_OBJECT_PICKER_OPEN_FIRST_TIME = "cozy_home_object_picker_open_first_time";
    public const string COZY_HOME_ITEMS_PLACED = "cozy_home_items_placed";
    public const string SCENE_CHANGE_EVENT = "scene_change";
    /// <summary>
    /// Here the text itself ends in "_event", whereas SCENE_CHANGE_EVENT is logged as plain
    /// "scene_change".
    /// </summary>
    public const string SCENE_PLAYED_EVENT = "scene_played_event";
    public const string MAP_BUTTON_PRESS_EVENT = "map_button_press";
    /// <summary>
    /// The logged text leaves out "confirmation", here and in the closing event, so search logged
    /// data for "scene_download_overlay".
    /// </summary>
    public const string SCENE_DOWNLOAD_CONFIRMATION_OVERLAY_OPENED = "scene_download_overlay_opened";
    public const string SCENE_DOWNLOAD_CONFIRMATION_OVERLAY_CLOSED = "scene_download_overlay_closed";
    public const string MAP_SCENE_DOWNLOADED_EVENT = "map_scene_downloaded";
    public const string VIDEOS_PAGE_OPENED = "videos_page_opened";
    public const string VIDEOS_LINK_PRESSED = "videos_link_pressed";
    public const string MORE_GAMES_OPENED = "more_games_opened";
    public const string MORE_GAMES_LINK_PRESSED = "more_games_link_pressed";
    public const string REVIEW_PROMPT_SHOWN_INGAME_EVENT = "review_prompt_shown_in_game";
    public const string REVIEW_PROMPT_1_YES_PRESSED_EVENT = "review_prompt_1_yes_pressed";
    public const string REVIEW_PROMPT_1_NO_PRESSED_EVENT = "review_prompt_1_no_pressed";
    public const string REVIEW_PROMPT_2_YES_PRESSED_EVENT = "review_prompt_2_yes_pressed";
    public const string REVIEW_PROMPT_2_NO_PRESSED_EVENT = "review_prompt_2_no_pressed";
    public const string REVIEW_PROMPT_SHOWN_PLATFORM_EVENT = "review_prompt_shown_platform";
    public const string REVIEW_PROMPT_REQUEST_ERROR_EVENT = "review_prompt_request_error";
    public const string REVIEW_PROMPT_LAUNCH_ERROR_EVENT = "review_prompt_launch_error";
    public const string VESSA_GRANDMA_INTRO_START_EVENT = "vessa_grandma_intro_start";
    public const string VESSA_GRANDMA_INTRO_END_EVENT = "vessa_grandma_intro_end";
    public const string COLLECTION_ITEM_UNLOCKED_EVENT = "collection_item_unlocked";
    public const string COLLECTION_COMPLETED_EVENT = "collection_completed";
    public const string DIY_OBJECT_DOWNLOADED_EVENT = "diy_object_downloaded";
    public const string DIY_SCENE_DOWNLOADED = "diy_scene_downloaded";
    public const string DIY_SCENE_UPLOADED = "diy_scene_uploaded";
    public const string DIY_SCENE_DOWNLOAD_BUTTON_PRESSED = "diy_scene_download_button_pressed";
    public const string DIY_SCENE_DOWNLOAD_START = "diy_scene_download_start";
    public const string DIY_SCENE_SCREENSHOTS_DOWNLOAD_START = "diy_scene_screenshots_download_start";
    public const string DIY_SCENE_SCREENSHOTS_DOWNLOAD_END = "diy_scene_screenshots_download_end";
    public const string DIY_SCREENSHOTS_POPUP_CLOSED = "diy_screenshots_popup_closed";
    public const string DIY_ONLINE_SCENE_PLAY_PRESSED = "diy_online_scene_play_pressed";
    public const string OBJECT_DOWNLOAD_ERROR_EVENT = "object_download_error";

    /// <summary>
    /// The map and learn variants below have the same text, so logged data tells them apart by the
    /// event they come with, not by the parameter. One event can't carry two of them under distinct
    /// names.
    /// </summary>
    public const string BUTTON_NAME_PARAM = "button_name";
    public const string MAP_BUTTON_NAME_PARAM = "button_name";
    public const string LEARN_BUTTON_NAME_PARAM = "button_name";
    public const string MAP_BUTTON_SOURCE = "map_button_source";
    public const string SCENE_NAME_PARAM = "scene_name";
    public const string DIY_TYPE_PARAM = "diy_type";
    /// <summary>
    /// A value to send with DIY_TYPE_PARAM, not a parameter name.
    /// </summary>
    public const string DIY_TYPE_SCENE_VALUE = "Scene";
    public const string DIY_SCENE_NAME_PARAM = "diy_scene_name";
    /// <summary>
    /// Ends in a capital "ID", while DOWNLOADED_SCENE_ID_PARAM is "scene_id". A case-sensitive
    /// lookup needs this exact spelling.
    /// </summary>
    public const string DIY_SCENE_ID_PARAM = "diy_scene_ID";
    public const string DOWNLOADED_SCENE_ID_PARAM = "scene_id";
    public const string COLLECTION_ITEM_NAME_PARAM = "collection_item_name";
    public const string COLLECTION_NAME_PARAM = "collection_name";
    public const string DOWNLOAD_ERROR_NAME_PARAM = "object_name";
    /// <summary>
    /// Has the same text as ERROR_PARAM_NAME, so both end up as one parameter, "error".
    /// </summary>
    public const string OBJECT_DOWNLOAD_ERROR_TYPE_PARAM_NAME = "error";
    public const string ERROR_PARAM_NAME = "error";
    public const string IMAGES_NOT_FOUND_PARAM_VALUE = "images_not_found";
    public const string TIME_PLAYED_IN_SCENE = "time_played_in_scene";
    public const string NUMBER_OF_ITEMS = "number_of_items";
    /// <summary>
    /// Equal to VIDEOS_LINK_PRESSED_NAME; the event shows which page the link was on.
    /// </summary>
    public const string MORE_GAMES_LINK_PRESSED_NAME = "link_name";
    public const string VIDEOS_LINK_PRESSED_NAME = "link_name";
    public const string FLOW = "flow";
    /// <summary>
    /// GetPlatformParameter returns this constant without looking at the platform it runs on.
    /// </summary>
    public const string PLATFORM_PARAM_ANDROID = "Android";
    public const string PLATFORM_PARAM_IOS = "iOS";

    /// <summary>The placeholder for the place's name in button names.</summary>
    public const string MAP_BUTTON_NAME_PARAM_TEMPLATE = "{name}";
    /// <summary>
    /// Identical to the map's placeholder, so replacing one in a text also replaces the other.
    /// </summary>
    public const string LEARN_BUTTON_NAME_PARAM_TEMPLATE = "{name}";

    /// <summary>Returns the platform that analytics events report. Desktops count as Android.</summary>
    public static string GetPlatformParameter() => PLATFORM_PARAM_ANDROID;
}
