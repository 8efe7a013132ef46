using Engine.Content;
using Engine.Objects;
using Engine.Storage;

namespace Game.App.Storing;

/// <summary>
/// Provides a random id for this installation, which distinguishes this player's creations from those of others.
/// Created when first used. Persists across scenes.
/// </summary>
[NotForPacks]
public sealed class UserInfo : Component
{
    public const string USER_ID_KEY = "User_ID";

    private static UserInfo? instance;

    private string id = "";

    public static UserInfo Instance => instance.Alive() ?? new SceneObject(nameof(UserInfo)).Add<UserInfo>();

    public static string User_ID => Instance.id;

    protected override void OnCreated()
    {
        if (this.TryKeepAcrossScenes(ref instance)) id = Settings.Has(USER_ID_KEY) ? Settings.GetText(USER_ID_KEY) : CreateID();
    }

    private static string CreateID()
    {
        var id = $"{Guid.NewGuid()}";
        Settings.SetText(USER_ID_KEY, id);
        Settings.Flush(); // saved at once, since the names of other files contain the id
        return id;
    }
}
