namespace Engine.Content;

/// <summary>Where something was written, for messages.</summary>
/// <param name="Line">Counted from 1; 0 stands for the file as a whole.</param>
public readonly record struct Origin(string File, int Line)
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}" : File;
}
