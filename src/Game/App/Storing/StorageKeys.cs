namespace Game.App.Storing;

/// <summary>The names of stored settings. They are part of players' data and must never change.</summary>
public static class StorageKeys
{
    /// <summary>The place in which the player was last.</summary>
    public const string LAST_SCENE_KEY = "LastScene";

    public const string HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY = "HasPressedPlayBefore";
    public const string HAS_ENTERED_MAIN_MENU_BEFORE_STORAGE_KEY = "HasEnteredMainMenuBefore";
    public const string HAS_SHOWN_LABELS_ON_MAP_BEFORE_STORAGE_KEY = "HasShownLablesOnMapBefore";
    public const string HAS_ENTERED_GRANDMAS_HOUSE_BEFORE_STORAGE_KEY = "HasEnteredGrandmasHouseBefore";
    public const string HAS_PRESSED_HOME_BUTTON_BEFORE_STORAGE_KEY = "HasPressedHomeButtonBefore";

    /// <summary>True after saved places were lost or reset, until the player's rewards have been given back.</summary>
    public const string WAS_RESET = "was_reset";

    /// <summary>The scene of the player's house whose items are counted. Not a setting.</summary>
    public const string SERIALIZED_COZY_HOME_SCENE_NAME = "Serialized_DIY_House_EmptyHouse";

    /// <summary>Whether the first bunting for the party has been hung up.</summary>
    public const string PLACED_FIRST_BUNTING = "placed_first_bunting";
    public const string PLACED_SECOND_BUNTING = "placed_second_bunting";

    public const string ITEMS_IN_COZY_HOME = "items_in_cozy_home";
    public const string KITCHEN_GROCERY_COUNTER_ID = "kitchen_grocery_counter_id";
    public const string KITCHEN_GROCERY_COUNTER_NOTIFICATION_SET_TIME = "kitchen_grocery_counter_notification_set_time";
    public const string DISPLAYED_GRANDMABLUEPRINT_UNLOCK_ANIMATION = "displayed_grandmablueprint_unlock_animation";

    /// <summary>The type of the object that was downloaded last, or -1.</summary>
    public const string DOWNLOADED_OBJECT_TYPE = "downloaded_object_type";

    /// <summary>Whether the player has seen the instructions for taking photos.</summary>
    public const string CAMERA_INSTRUCTIONS_MESSAGE = "camera_instructions_message";

    /// <summary>The pictures of prints that aren't uploaded, separated by vertical bars.</summary>
    public const string PRIVATE_PRINTS = "private_prints";

    public const string AGE_VERIFICATION_DONE = "age_verify_done_before_upload";
    public const string TERMS_ACCEPTED = "terms_and_condition_accepted";
}
