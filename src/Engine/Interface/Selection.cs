using Engine.Input;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>The part of the interface that was pressed last: as long as there is one, the pointer belongs to it and not to the world.</summary>
public static class Selection
{
    private static SceneObject? current;

    /// <summary>The pressed control, or whatever else was pressed where there was none.</summary>
    public static SceneObject? Current => current.Alive();

    /// <summary>Something is selected, wherever the pointer is.</summary>
    public static bool IsAnythingSelected => current is not null;

    public static void Select(SceneObject? node) => current = node;

    public static void Clear() => Select(null);

    /// <summary>
    /// Lets go of what was hidden or disabled. What goes during its own press stays until the frame of the release is over,
    /// or else the world would take the rest of the press for its own.
    /// </summary>
    internal static void DropWhatIsHidden()
    {
        if (current is null || Pointer.IsDown || Pointer.WentUp) return;
        if (!current.IsActive || current.Get<Control>() is { IsUsable: false } || current.FindAbove<Canvas>() is { Enabled: false }) Clear();
    }
}
