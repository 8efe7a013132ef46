namespace Engine.Animation;

/// <summary>The garments that a limb shows in the course of a clip.</summary>
internal sealed record WearTrack(string Limb, WearKey[] Keys)
{
    /// <summary>Returns the key that applies at a given time, or null before the first key.</summary>
    public WearKey? FindKey(float time)
    {
        for (var i = Keys.Length - 1; i >= 0; i--)
            if (Keys[i].Time <= time + 1e-4f) return Keys[i];
        return null;
    }
}
