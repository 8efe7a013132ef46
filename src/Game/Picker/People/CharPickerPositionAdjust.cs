using System.Numerics;
using Engine.Objects;

namespace Game.Picker.People;

/// <summary>Moves an object to another position while the character catalogue is open, which would cover it.</summary>
public sealed class CharPickerPositionAdjust : Component
{
    [Setup] private SceneObject transformOnCharPicker = null!;

    private Vector3 originalPosition;
    private Vector3 positionOnCharPicker;
    private ObjectPicker? page;
    private bool isResetting;

    protected override void OnStarted()
    {
        (originalPosition, positionOnCharPicker, page) = (Object.Position, transformOnCharPicker.Position, ObjectPicker.CharacterInstance);
        page?.OnDismissedButtonPressEvent += ResetPosition;
    }

    protected override void OnDestroyed() => page?.OnDismissedButtonPressEvent -= ResetPosition;

    protected override void OnFrame()
    {
        if (page.Alive() is not { } open) return;
        if (!open.IsOpen) StopResettigPosition();
        var place = open.IsOpen && !isResetting ? positionOnCharPicker : originalPosition;
        if (Object.Position != place) Object.Position = place;
    }

    /// <summary>Called when the catalogue begins to close.</summary>
    public void ResetPosition() => isResetting = true;

    public void StopResettigPosition() => isResetting = false;
}
