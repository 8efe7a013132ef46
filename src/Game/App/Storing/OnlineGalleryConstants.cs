namespace Game.App.Storing;

/// <summary>Constants for the gallery's requests and settings.</summary>
public static class OnlineGalleryConstants
{
    public const string CONTENT_TYPE = "Content-Type";
    public const string JSON = "application/json";
    public const string AUTHORIZATION = "Authorization";
    public const string CONNECTION = "Connection";
    public const string KEEP_ALIVE = "keep-alive";
    public const string ACCEPT = "Accept";
    public const string ACCEPT_VALUE = "*/*";
    public const string ACCEPT_ENCODING = "Accept-Encoding";
    public const string ACCEPT_ENCODING_VALUE = "gzip, deflate, br";
    public const string LIKEDATA_ADD_OPERATION = "add";
    public const string LIKEDATA_REMOVE_OPERATION = "remove";

    /// <summary>The setting that is true while the player is in a scene opened from the gallery, and returns there afterwards.</summary>
    public const string CAME_FROM_ONLINE_GALLERY = "came_from_online_gallery";

    public const string PLAYED_SCENE_ID = "played_scene_id";
    public const string PLAYED_SCENE_NAME = "played_scene_name";
}
