using Engine.Input;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>The part of the interface that was pressed last. While there is one, objects in the world don't receive the pointer.</summary>
public static class Selection
{
    private static SceneObject? current;

    /// <summary>The pressed control, or the pressed node if it has no control. Null if there is none.</summary>
    public static SceneObject? Current => current.Alive();

    /// <summary>Whether something is selected, wherever the pointer is.</summary>
    public static bool IsAnythingSelected => current is not null;

    public static void Select(SceneObject? node) => current = node;

    public static void Clear() => Select(null);

    /// <summary>
    /// Deselects an object that was hidden or disabled. If that happened during its own press, it stays selected until the frame after
    /// the release, or else the world would react to the rest of the press.
    /// </summary>
    internal static void DeselectHidden()
    {
        if (current is null || Pointer.IsDown || Pointer.WentUp) return;
        if (!current.IsActive || current.Get<Control>() is { IsUsable: false } || current.FindAbove<Canvas>() is { Enabled: false })
            Clear();
    }
}
