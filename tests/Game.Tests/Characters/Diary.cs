using Engine.Objects;

namespace Game.Tests.Characters;

/// <summary>Records the lines that content writes to it.</summary>
public sealed class Diary : Component
{
    private readonly List<string> lines = [];

    public IReadOnlyList<string> Lines => lines;

    [Operation]
    public void Write(string line) => lines.Add(line);

    public void Clear() => lines.Clear();
}
