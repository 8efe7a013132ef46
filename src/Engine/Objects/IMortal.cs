namespace Engine.Objects;

/// <summary>What can be destroyed: scene objects and their components.</summary>
public interface IMortal
{
    /// <summary>Destroyed for good: counts as missing in every test.</summary>
    bool IsGone { get; }
}
