using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Audio;
using Game.App.Touch;
using Game.Characters.Wardrobe;

namespace Game.Picker.People;

/// <summary>
/// A cell of the character catalogue. A drag or a long press spawns the character under the finger, a tap in the middle of the view.
/// While the character is in a place, the cell is greyed out, and a tap removes the character from there.
/// Taps that follow each other quickly count as one, as children often tap twice.
/// </summary>
public sealed class CharacterSpawnerButton : CharacterPickerButton, IPointerDown, IPointerUp
{
    private const string SpawnTrigger = "Spawn";
    private const float tapTimeout = 0.15f; // seconds after which a press spawns the character
    private const float MaxStillMovement = 2.5f; // pixels per frame; a finger that moves faster is scrolling
    private const double TapCooldown = 0.5; // seconds after a tap during which another one is ignored

    [Setup] private Image cell = null!;
    [Setup] private Picture? cellAvailable; // while the character can be spawned
    [Setup] private Picture? cellHere; // while the character is in this place
    [Setup] private Picture? cellElsewhere; // while the character is in another place
    [Setup] private Color elsewhereColor = Color.Black;
    [Setup] private Color elsewhereLight = Color.White;

    private Press? finger;
    private Vector2 tapStartPosition;
    private Vector2 lastPosition;
    private float pointerDownTime; // seconds for which the finger has been held still
    private double ignoresTapsUntil;
    private bool isPointerDown;
    private bool isListMoving;
    private bool wasSpawned; // when the press began, so that the press that spawns the character can't remove it too
    private bool isRepeatedTap; // whether the press began within the cooldown; a small child may lift the finger much later

    private bool IsInThisPlace => ObjectPickerDelegate.GetCharacterSpawner()?.HasSpawnedCharacter(objectName) == true;

    protected override Duotone SilhouetteColors => IsInThisPlace ? base.SilhouetteColors : new Duotone(elsewhereColor, elsewhereLight);

    /// <summary>How far a finger has to move to drag the character out, in pixels. Further in dressing mode, where taps dress it.</summary>
    private static float DragOutThreshold => IsInDressingMode ? PointerEvents.DragThreshold : PointerEvents.DragThreshold / 3f;

    /// <summary>Whether the catalogue is in dressing mode.</summary>
    private static bool IsInDressingMode => ObjectPicker.CharacterInstance is { IsHangerButtonPressed: true };

    /// <summary>
    /// Whether the finger has left the catalogue, which spawns the character even after a sideways drag. A mouse that has left the window
    /// still scrolls the list.
    /// </summary>
    private bool HasLeftCatalogue =>
        !IsInDressingMode && ObjectPicker.CharacterInstance is { } catalogue && finger?.IsOn(catalogue.Object) == false
            && new Bounds(default, Screen.Size).Contains(finger.Position);

    protected override void OnEnabled()
    {
        if (IsInThisPlace) ForceSetSelected();
    }

    protected override void OnDisabled() => EndPress(); // a disabled cell gets no event when the finger is lifted

    protected override void OnFrame()
    {
        if (!isPointerDown || InputHandler.Instance is not { } input) return;
        var position = input.CurrentTouchScreenPosition;
        pointerDownTime = Vector2.Distance(position, lastPosition) < MaxStillMovement ? pointerDownTime + Time.Delta : 0;
        lastPosition = position;
        var distance = Vector2.Abs(position - tapStartPosition);
        var isDraggedOut = distance.Y >= DragOutThreshold && (HasLeftCatalogue || (distance.Y > distance.X && !isListMoving));
        var isLongPress = pointerDownTime > tapTimeout && !isListMoving && !isRepeatedTap && !IsInDressingMode;
        if (!wasSpawned && !selected && (isDraggedOut || isLongPress)) OnCharacterSelected();
        else if (distance.X >= PointerEvents.DragThreshold) isListMoving = true;
    }

    public void OnPointerDown(Press press)
    {
        InputHandler.Holds.Add(this);
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_OBJ_PICKER);
        finger = press;
        isPointerDown = true;
        isListMoving = false;
        wasSpawned = selected;
        isRepeatedTap = Time.Real < ignoresTapsUntil;
        pointerDownTime = 0;
        tapStartPosition = press.Position;
        lastPosition = press.Position;
    }

    public void OnPointerUp(Press press)
    {
        var hasSpawned = !isPointerDown; // a long press or a drag
        var isTap = isPointerDown && !isListMoving && !press.WasCancelled;
        EndPress();
        if (IsInDressingMode)
        {
            if (isTap) ObjectPicker.CharacterInstance!.OnTappedInDressingMode(this);
            return;
        }
        // If the character appeared only after a second tap had begun, the finger of that tap holds it now.
        isTap &= !isRepeatedTap;
        if (!isTap && ObjectPicker.CharacterInstance is { } catalogue && press.IsOn(catalogue.Object))
            ObjectPickerDelegate.GetCharacterSpawner()?.BringIntoView(objectName);
        if (isTap || isRepeatedTap || hasSpawned) ignoresTapsUntil = Time.Real + TapCooldown;
        if (!isTap) return;
        if (wasSpawned && ObjectPickerDelegate.GetCharacterSpawner()?.GetSpawnedActiveCharacter(objectName) is not null) DespawnCharacter();
        else OnCharacterSelected();
    }

    public override void ForceSetSelected()
    {
        base.ForceSetSelected();
        ShowWhetherSpawned();
    }

    public override void ForceSetDeselected()
    {
        base.ForceSetDeselected();
        ShowWhetherSpawned();
    }

    /// <summary>Asks for the character to be spawned here, or removed from another place. The cell is updated afterwards.</summary>
    public override void OnCharacterSelected()
    {
        EndPress();
        if (IsInDressingMode)
        {
            if (!highlighted) return;
            CharacterCustomizationMenu.Instance?.ExitCustomizationMenu();
        }
        Get<SFXPlayer>()?.PlaySFXClip01();
        ShowNotificationButton(false);
        FindAbove<ScrollView>()?.Release();
        RaiseClicked();
    }

    /// <summary>Plays the animation for a character that was removed from another place. The next tap calls it, however soon.</summary>
    public void PlayReturnAnimation()
    {
        ignoresTapsUntil = 0;
        Get<Animator>()?.SetTrigger(SpawnTrigger);
    }

    /// <summary>Moves the character into its cell, and then removes it from the place.</summary>
    [Operation]
    public void DespawnCharacter()
    {
        if (ObjectPickerDelegate.GetCharacterSpawner() is not { } spawner
            || spawner.GetSpawnedActiveCharacter(objectName) is not { } character)
            return;
        LerpCharacter(character, this, spawner);
    }

    private void EndPress()
    {
        if (!isPointerDown) return;
        isPointerDown = false;
        InputHandler.Holds.Remove(this);
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_DEFAULT);
    }

    private void ShowWhetherSpawned()
    {
        var isGreyedOut = selected && !IsInDressingMode;
        SetSilhouette(isGreyedOut);
        cell.Picture = !isGreyedOut ? cellAvailable : IsInThisPlace ? cellHere : cellElsewhere;
    }
}
