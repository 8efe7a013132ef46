using Engine.Storage;
using Game.WorldModel;

namespace Game.Gallery;

/// <summary>Tells one player's things from another's: a random id, made once for each installation.</summary>
public static class UserInfo
{
    private const string Key = "user_id";
    private const int IdLength = 16;

    public static string User_ID
    {
        get
        {
            if (!Settings.Has(Key))
            {
                Settings.SetText(Key, ID.GenerateAlphanumeric(IdLength));
                Settings.Flush();
            }
            return Settings.GetText(Key);
        }
    }
}
