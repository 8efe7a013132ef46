using Engine.Content;
using Engine.Objects;
using Engine.Storage;

namespace Game.App.Storing;

/// <summary>Tells one player's things from another's: a random id, made once for each installation. It comes with the first who asks, and lasts as long as the game.</summary>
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
        if (this.TryOutlastScenes(ref instance)) id = Settings.Has(USER_ID_KEY) ? Settings.GetText(USER_ID_KEY) : CreateID();
    }

    private static string CreateID()
    {
        var id = $"{Guid.NewGuid()}";
        Settings.SetText(USER_ID_KEY, id);
        Settings.Flush(); // things are named after it
        return id;
    }
}
