/*
 * Keeps the texts passed to Note in call order, and lets Hide deactivate the diary's own object.
 */
using Engine.Objects;

namespace Engine.Tests.Animation;

/// <summary>Records the operations that clips call.</summary>
public sealed class Diary : Component
{
    public List<string> Notes { get; } = [];

    [Operation]
    public void Note(string what = "called") => Notes.Add(what);

    [Operation]
    public void Hide() => Object.Active = false;
}
