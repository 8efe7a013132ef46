using Engine.Objects;
using Engine.Storage;

namespace Game.Characters;

/// <summary>Gives a scene a random look, or a mix of all looks, on each visit. None is used twice in a row.</summary>
public sealed class SceneReskinner : Component
{
    public const string MAGIC_ROOM_LASTINDEX_STORED_SETTING_KEY = "MagicRoom:LastIndex";

    private const int FirstVisit = -1;

    [Setup] private Skin skinOnFirstVisit = null!;
    [Setup] private Skin[] skins = [];

    private int skinIndexToUse; // FirstVisit, an index of skins, or the number of skins for a mix of all

    protected override void OnCreated()
    {
        SceneReskinDelegate.onEnabledEvent += OnReskinnerEnabled;
        foreach (var skin in skins) skin.Initialize(null);
        skinIndexToUse = ChooseLook();
    }

    protected override void OnDestroyed() => SceneReskinDelegate.onEnabledEvent -= OnReskinnerEnabled;

    private int ChooseLook()
    {
        if (!Settings.Has(MAGIC_ROOM_LASTINDEX_STORED_SETTING_KEY))
        {
            Settings.SetInt(MAGIC_ROOM_LASTINDEX_STORED_SETTING_KEY, 0);
            return FirstVisit;
        }
        var choice = GameRandom.Shared.Next(skins.Length + 1);
        if (choice == Settings.GetInt(MAGIC_ROOM_LASTINDEX_STORED_SETTING_KEY)) choice = (choice + 1) % (skins.Length + 1);
        Settings.SetInt(MAGIC_ROOM_LASTINDEX_STORED_SETTING_KEY, choice);
        return choice;
    }

    private void OnReskinnerEnabled(Reskinner reskinner)
    {
        if (skinIndexToUse == FirstVisit) reskinner.Skin(skinOnFirstVisit);
        else reskinner.Skin(skinIndexToUse < skins.Length ? skins[skinIndexToUse] : skins[GameRandom.Shared.Next(skins.Length)]);
    }
}
