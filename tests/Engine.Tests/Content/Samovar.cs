using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>Must be told its teapot, and has a rule of its own.</summary>
public sealed class Samovar : Component, IContentChecked
{
    [Setup] public Teapot Top { get; set; } = null!;

    public IEnumerable<string> FindFaults(bool isInScene)
    {
        if (isInScene) yield return "A samovar is too hot for a scene";
    }
}
