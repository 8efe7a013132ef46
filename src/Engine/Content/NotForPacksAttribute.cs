namespace Engine.Content;

/// <summary>
/// A component, an asset or an operation that concerns files, the web or grown-ups. Only the game's own content may use it, not a pack that was
/// fetched. A program part marks whole namespaces of such classes.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method | AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class NotForPacksAttribute(string withinNamespace = "") : Attribute
{
    public string WithinNamespace => withinNamespace;
}
