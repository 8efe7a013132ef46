using Engine.Objects;

namespace Engine.Tests.Animation;

/// <summary>Writes down what clips call.</summary>
public sealed class Diary : Component
{
    public List<string> Notes { get; } = [];

    [Operation]
    public void Note(string what = "called") => Notes.Add(what);

    [Operation]
    public void Hide() => Object.Active = false;
}
