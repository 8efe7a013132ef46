namespace Engine.Content;

/// <summary>A component or an asset that knows rules of its own for where and how content may use it, such as point names that must be unique.</summary>
public interface IContentChecked
{
    /// <summary>What is wrong with it as it stands, ready-made, in its tree. Only the check of all content asks.</summary>
    /// <param name="isInScene">It stands in a scene's file; otherwise in a template.</param>
    IEnumerable<string> FindFaults(bool isInScene);
}
