using Engine.Animation;

namespace Game.App.Screens;

/// <summary>How the tiles of a menu come to rest.</summary>
public static class TileLooks
{
    private const string ResetTrigger = "Reset";
    private const string NormalTrigger = "Normal";
    private const string SelectedTrigger = "Selected";

    /// <summary>The list is being moved: nothing in it looks pressed.</summary>
    public static void ForgetPress(this Animator tile)
    {
        tile.SetTrigger(ResetTrigger);
        tile.SetTrigger(NormalTrigger);
    }

    /// <summary>The list has come to rest.</summary>
    public static void ReturnToNormal(this Animator tile)
    {
        tile.ResetTrigger(ResetTrigger);
        tile.ResetTrigger(SelectedTrigger);
        tile.SetTrigger(NormalTrigger);
    }
}
