using System.Numerics;
using Engine.Objects;

namespace Game.Picker.People;

/// <summary>Stands at another place while the page of people is open, which would cover it.</summary>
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

    /// <summary>The page begins to close.</summary>
    public void ResetPosition() => isResetting = true;

    public void StopResettigPosition() => isResetting = false;
}
