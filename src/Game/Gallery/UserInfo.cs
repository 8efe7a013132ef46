using Engine.Storage;

namespace Game.Gallery;

/// <summary>Tells one player's things from another's: a random id, made once for each installation.</summary>
public static class UserInfo
{
    public const string USER_ID_KEY = "User_ID";

    public static string User_ID => Settings.Has(USER_ID_KEY) ? Settings.GetText(USER_ID_KEY) : CreateID();

    private static string CreateID()
    {
        var id = $"{Guid.NewGuid()}";
        Settings.SetText(USER_ID_KEY, id);
        Settings.Flush(); // things are named after it
        return id;
    }
}
