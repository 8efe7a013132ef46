namespace Engine.Drawing;

/// <summary>
/// Implemented by components that decide which parts of their object are visible, such as a door that is open or shut.
/// An <see cref="ObjectPreview"/> applies them once and then removes the component.
/// </summary>
public interface IVisibilityRule
{
    void ApplyVisibility();
}
