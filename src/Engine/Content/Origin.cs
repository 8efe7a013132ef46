namespace Engine.Content;

/// <summary>The file and line of a value, for messages.</summary>
/// <param name="Line">The line, counted from 1; 0 means the whole file.</param>
public readonly record struct Origin(string File, int Line)
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}" : File;
}
