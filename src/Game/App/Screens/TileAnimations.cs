using Engine.Animation;

namespace Game.App.Screens;

/// <summary>Resets the animations of menu tiles while their list is scrolled.</summary>
public static class TileAnimations
{
    private const string ResetTrigger = "Reset";
    private const string NormalTrigger = "Normal";
    private const string SelectedTrigger = "Selected";

    /// <summary>Makes a tile look released, because its list is being scrolled.</summary>
    public static void ShowReleased(this Animator tile)
    {
        tile.SetTrigger(ResetTrigger);
        tile.SetTrigger(NormalTrigger);
    }

    /// <summary>Returns a tile to its normal state when its list has stopped.</summary>
    public static void ReturnToNormal(this Animator tile)
    {
        tile.ResetTrigger(ResetTrigger);
        tile.ResetTrigger(SelectedTrigger);
        tile.SetTrigger(NormalTrigger);
    }
}
