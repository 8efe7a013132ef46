/*
 * Each frame, places the object at one of two positions: the alternative one while the character
 * catalogue is open, otherwise the original. Pressing dismiss sets a flag that sends it back while
 * the catalogue still counts as open.
 */
using System.Numerics;
using Engine.Objects;

namespace Game.Picker.People;

/// <summary>Moves an object to another position while the character catalogue is open, which would cover it.</summary>
public sealed class CharPickerPositionAdjust : Component
{
    [Setup] private SceneObject transformOnCharPicker = null!;

    private Vector3 originalPosition;
    private Vector3 positionOnCharPicker;
    private ObjectPicker? characterCatalogue;
    private bool isResetting;

    protected override void OnStarted()
    {
        // Both positions are read only once, so later moves of the marker have no effect.
        originalPosition = Object.Position;
        positionOnCharPicker = transformOnCharPicker.Position;
        characterCatalogue = ObjectPicker.CharacterInstance;
        characterCatalogue?.OnDismissedButtonPressEvent += ResetPosition;
    }

    protected override void OnDestroyed() => characterCatalogue?.OnDismissedButtonPressEvent -= ResetPosition;

    protected override void OnFrame()
    {
        if (characterCatalogue.Alive() is not { } catalogue) return;
        // The flag must be cleared once the catalogue is closed, or the object would stay put at
        // the next opening.
        if (!catalogue.IsOpen) StopResettigPosition();
        var position = catalogue.IsOpen && !isResetting ? positionOnCharPicker : originalPosition;
        if (Object.Position != position) Object.Position = position;
    }

    /// <summary>Called when the catalogue begins to close.</summary>
    public void ResetPosition() => isResetting = true;

    public void StopResettigPosition() => isResetting = false;
}
