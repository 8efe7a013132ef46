namespace Engine.Content;

/// <summary>
/// Marks components, assets and operations that downloaded packs may not use, because they deal with files, the web or parents.
/// On an assembly it marks all classes of a namespace.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method | AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class NotForPacksAttribute(string withinNamespace = "") : Attribute
{
    public string WithinNamespace => withinNamespace;
}
