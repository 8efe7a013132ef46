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
/// A person on the page from which she is called. While the cell is light she can come: pulled out of it under the finger, or tapped into the middle of the view.
/// While it is pale she is out, and a tap brings her home; footprints say that she is here, a little house that she is elsewhere.
/// </summary>
public sealed class CharacterSpawnerButton : CharacterPickerButton, IPointerDown, IPointerUp
{
    private const string SpawnTrigger = "Spawn";
    private const float tapTimeout = 0.15f;
    private const float StillStep = 2.5f; // pixels a frame; a finger that moves on is scrolling
    private const double TapRest = 0.5; // children tap twice

    [Setup] private Image cell = null!;
    [Setup] private Picture? cellIn;
    [Setup] private Picture? cellHere;
    [Setup] private Picture? cellElsewhere;
    [Setup] private Color elsewhereColor = Color.Black;
    [Setup] private Color elsewhereLight = Color.White;

    private Press? finger;
    private Vector2 tapStartPosition;
    private Vector2 lastPosition;
    private float pointerDownTime;
    private double restsUntil;
    private bool isPointerDown;
    private bool isListMoving;
    private bool wasOut; // decided when the press began: the release of the one that took her out never sends her home

    private bool IsHere => ObjectPickerDelegate.GetCharacterSpawner()?.HasSpawnedCharacter(objectName) == true;

    protected override Ink Print => IsHere ? base.Print : new Ink(elsewhereColor, elsewhereLight);

    /// <summary>So far a finger goes, in pixels, before it pulls her out. Along the list it may tremble further, and so it may where a tap dresses her.</summary>
    private static float Pull => IsBeingDressed ? PointerEvents.DragThreshold : PointerEvents.DragThreshold / 3f;

    /// <summary>The page shows people in a row, to be dressed.</summary>
    private static bool IsBeingDressed => ObjectPicker.CharacterInstance is { IsHangerButtonPressed: true };

    /// <summary>Whoever wants her at the other end of the room goes rather aside than down. A mouse that has left the window still moves the list.</summary>
    private bool HasLeftPage =>
        !IsBeingDressed && ObjectPicker.CharacterInstance is { } page && finger?.IsOn(page.Object) == false && new Bounds(default, Screen.Size).Contains(finger.Position);

    protected override void OnEnabled()
    {
        if (IsHere) ForceSetSelected();
    }

    protected override void OnDisabled() => EndPress(); // no release comes here any more

    protected override void OnFrame()
    {
        if (!isPointerDown || InputHandler.Instance is not { } input) return;
        var at = input.CurrentTouchScreenPosition;
        pointerDownTime = Vector2.Distance(at, lastPosition) < StillStep ? pointerDownTime + Time.Delta : 0;
        lastPosition = at;
        var way = Vector2.Abs(at - tapStartPosition);
        var isPulled = way.Y >= Pull && (HasLeftPage || (way.Y > way.X && !isListMoving));
        if (!wasOut && (isPulled || (pointerDownTime > tapTimeout && !isListMoving && !IsBeingDressed))) OnCharacterSelected();
        else if (way.X >= PointerEvents.DragThreshold) isListMoving = true;
    }

    public void OnPointerDown(Press press)
    {
        InputHandler.Holds.Add(this);
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_OBJ_PICKER);
        (finger, isPointerDown, isListMoving, wasOut, pointerDownTime, tapStartPosition, lastPosition) = (press, true, false, selected, 0, press.Position, press.Position);
    }

    public void OnPointerUp(Press press)
    {
        var isTap = isPointerDown && !isListMoving && !press.WasCancelled;
        EndPress();
        if (IsBeingDressed)
        {
            if (isTap) ObjectPicker.CharacterInstance!.ChooseToDress(this);
            return;
        }
        if (!isTap && ObjectPicker.CharacterInstance is { } page && press.IsOn(page.Object)) ObjectPickerDelegate.GetCharacterSpawner()?.BringIntoView(objectName);
        if (!isTap || Time.Real < restsUntil) return;
        restsUntil = Time.Real + TapRest;
        if (wasOut && ObjectPickerDelegate.GetCharacterSpawner()?.GetSpawnedActiveCharacter(objectName) is not null) DespawnCharacter();
        else OnCharacterSelected();
    }

    public override void ForceSetSelected()
    {
        base.ForceSetSelected();
        ShowWhetherOut();
    }

    public override void ForceSetDeselected()
    {
        base.ForceSetDeselected();
        ShowWhetherOut();
    }

    /// <summary>Calls her, from wherever she is. The page shows what came of it.</summary>
    public override void OnCharacterSelected()
    {
        EndPress();
        if (IsBeingDressed)
        {
            if (!highlighted) return;
            CharacterCustomizationMenu.Instance?.ExitCustomizationMenu();
        }
        Get<SFXPlayer>()?.PlaySFXClip01();
        ShowNotificationButton(false);
        FindAbove<ScrollView>()?.LetGo();
        AnnounceChoice();
    }

    /// <summary>She was called away from elsewhere, and stands in her cell.</summary>
    public void Hop() => Get<Animator>()?.SetTrigger(SpawnTrigger);

    /// <summary>She slides home into her cell.</summary>
    [Operation]
    public void DespawnCharacter()
    {
        if (ObjectPickerDelegate.GetCharacterSpawner() is not { } spawner || spawner.GetSpawnedActiveCharacter(objectName) is not { } character) return;
        LerpCharacter(character, this, spawner);
    }

    private void EndPress()
    {
        if (!InputHandler.Holds.IsHeldBy(this) && !isPointerDown) return;
        isPointerDown = false;
        InputHandler.Holds.Remove(this);
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_DEFAULT);
    }

    private void ShowWhetherOut()
    {
        var isPale = selected && !IsBeingDressed;
        SetSilhouette(isPale);
        cell.Picture = !isPale ? cellIn : IsHere ? cellHere : cellElsewhere;
    }
}
