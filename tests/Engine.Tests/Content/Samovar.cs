using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>Requires a <see cref="Teapot"/>, and reports a content error of its own.</summary>
public sealed class Samovar : Component, IContentChecked
{
    [Setup] public Teapot Top { get; set; } = null!;

    public IEnumerable<string> FindFaults(bool isInScene)
    {
        if (isInScene) yield return "A samovar is too hot for a scene";
    }
}
