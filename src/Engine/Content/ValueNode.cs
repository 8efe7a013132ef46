namespace Engine.Content;

/// <summary>A single string, number, Boolean or null.</summary>
/// <param name="Value">A string, a double, a bool or null.</param>
public sealed record ValueNode(Origin Origin, object? Value) : Node(Origin)
{
    public string? Text => Value as string;

    public override string Describe() => Value switch
    {
        null => "null",
        string text => $"\"{text}\"",
        bool flag => flag ? "true" : "false",
        _ => FormattableString.Invariant($"{Value}"),
    };
}
