using Engine.Objects;
using Engine.Platform;
using Engine.Storage;

namespace Game.App.Navigation;

/// <summary>Remembers, from one scene to the next, what kind of place the player comes from.</summary>
internal static class PreviousSceneContext
{
    public const string CameFromOnlineGallery = "came_from_online_gallery";

    private static PreviousSceneType.PreviousSceneTypes? next;

    public static PreviousSceneType.PreviousSceneTypes Type { get; set; }

    /// <summary>What the scene that is being left says of itself. The one that speaks last has the word.</summary>
    public static void Announce(PreviousSceneType.PreviousSceneTypes type)
    {
        if (next is null)
        {
            Scenes.ActiveChanged += Apply;
            Host.Quitting += Forget;
        }
        next = type;
    }

    public static void Forget() => Settings.SetFlag(CameFromOnlineGallery, false);

    private static void Apply(Scene scene)
    {
        if (Settings.GetFlag(CameFromOnlineGallery)) next = PreviousSceneType.PreviousSceneTypes.Online;
        Type = next!.Value;
    }
}
