namespace Engine.Animation;

/// <summary>Changes what one part shows over time.</summary>
internal sealed record WearTrack(string Part, WearKey[] Keys)
{
    /// <summary>What it says at a time; null before its first key.</summary>
    public WearKey? At(float time)
    {
        for (var i = Keys.Length - 1; i >= 0; i--)
            if (Keys[i].Time <= time + 1e-4f) return Keys[i];
        return null;
    }
}
