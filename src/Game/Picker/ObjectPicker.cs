using Engine.Interface;
using Engine.Objects;

namespace Game.Picker;

/// <summary>The catalogue of things and people. It has no pages yet: only what others ask of it.</summary>
public sealed class ObjectPicker : Component
{
    public static ObjectPicker? CharacterInstance { get; private set; }

    public static ObjectPicker? ObjectInstance { get; private set; }

    public bool isHangerButtonPressed { get; private set; }

    /// <summary>Closes it at once.</summary>
    public void Disable()
    {
        if (FindAbove<Canvas>() is { } canvas) canvas.Enabled = false;
    }

    /// <summary>Closes it, and gives the world back to the finger or not.</summary>
    public void Dismiss(bool enableInputs) { }

    /// <summary>Closes its pages only.</summary>
    public void Hide() { }

    /// <summary>She is in a place already, which her button will show once there are any.</summary>
    public void OnCharacterEnabled(string characterId) { }
}
