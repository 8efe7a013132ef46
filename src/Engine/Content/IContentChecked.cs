namespace Engine.Content;

/// <summary>A component or asset that checks how content uses it, for example that the names of its points are unique.</summary>
public interface IContentChecked
{
    /// <summary>Returns a message for each error. Called only by the content check, after the whole tree was created.</summary>
    /// <param name="isInScene">Whether it belongs to a scene and not to a template.</param>
    IEnumerable<string> FindFaults(bool isInScene);
}
