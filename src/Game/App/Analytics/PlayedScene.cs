/*
 * Keeps the scene's name and id in Settings, so AnalyticsHelper can read them without a reference
 * to the code that set them. Text that isn't valid Base64 reads as empty.
 */
using System.Text;
using Engine.Storage;
using Game.App.Storing;

namespace Analytics;

/// <summary>The other player's scene that is being played. Stored as Base64.</summary>
public static class PlayedScene
{
    public static string Name
    {
        get => Read(OnlineGalleryConstants.PLAYED_SCENE_NAME);
        set => Write(OnlineGalleryConstants.PLAYED_SCENE_NAME, value);
    }

    public static string Id
    {
        get => Read(OnlineGalleryConstants.PLAYED_SCENE_ID);
        set => Write(OnlineGalleryConstants.PLAYED_SCENE_ID, value);
    }

    private static string Read(string key)
    {
        var text = Settings.GetText(key);
        // Base64 turns four characters into at most three bytes, so this is large enough: "Park"
        // is stored as eight characters and fills four bytes.
        var bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out var length) ? Encoding.UTF8.GetString(bytes, 0, length) : "";
    }

    private static void Write(string key, string value) => Settings.SetText(key, Convert.ToBase64String(Encoding.UTF8.GetBytes(value)));
}
