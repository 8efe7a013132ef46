using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Storing;
using static Game.Guided.TutorialManager;
using Overlay = Trellum.UI.Overlay;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows an outline over the camera's picture, in place of the plain frame, for photos of people, chairs and tables.</summary>
public sealed partial class PlacementIndicator : Component
{
    [Setup] private Image characterMaskImage = null!;
    [Setup] private Overlay photoOverlay = null!; // open while photos are taken
    [Setup] private Picture normalPlaneTex = null!; // the plain frame
    [Setup] private Picture smallMask = null!;
    [Setup] private Picture mediumMask = null!;
    [Setup] private Picture bigMask = null!;
    [Setup] private Picture toyMask = null!;
    [Setup] private Picture chairOutline = null!;
    [Setup] private Picture tableOutline = null!;
    [Setup] private ToggleGroup presetButtons = null!;
    [Setup] private Toggle smallPresetToogle = null!;
    [Setup] private Toggle mediumPresetToogle = null!;
    [Setup] private Toggle bigPresetToogle = null!;
    [Setup] private Toggle toyPresetToogle = null!;
    [Setup] private SceneObject ARInteractionTutorial = null!; // explains how to move the outline on the floor
    [Setup] private Button ARInstructionConfirmButton = null!;
    [Setup] private Overlay drawingInstructions = null!;

    private Action? onConfirmed;

    /// <summary>Raised when another outline for people was chosen, with its number in <see cref="CharOverlayType"/>.</summary>
    public static event Action<int>? OnCharacterOverlayChanged;

    public enum CharOverlayType { Small = 0, Medium = 1, Big = 2, Toy = 3 }

    public CharOverlayType currentCharacterOverlay { get; private set; }

    private (Toggle Toggle, Picture Mask)[] Sizes =>
        [(smallPresetToogle, smallMask), (mediumPresetToogle, mediumMask), (bigPresetToogle, bigMask), (toyPresetToogle, toyMask)];

    protected override void OnCreated()
    {
        for (var i = 0; i < Sizes.Length; i++)
        {
            var number = i;
            Sizes[i].Toggle.Changed += isOn => { if (isOn) ShowCharacterOverlay(number); };
        }
        photoOverlay.OnDismissedEvent += SetNormalOverlay;
        ARInstructionConfirmButton.OnClick += OnInstructionConfirmed;
    }

    /// <summary>Shows an outline for people. Takes the numbers of <see cref="CharOverlayType"/>.</summary>
    [Operation]
    public void SetCharacterPlacementOverlay(int overlay)
    {
        var number = overlay % Sizes.Length;
        presetButtons.Object.Active = true;
        if (Sizes[number].Toggle.IsOn) ShowCharacterOverlay(number);
        else Sizes[number].Toggle.IsOn = true;
    }

    [Operation]
    public void SetNormalOverlay() => ShowOutline(normalPlaneTex);

    [Operation]
    public void SetChairOverlay() => ShowOutline(chairOutline);

    [Operation]
    public void SetTableOverlay() => ShowOutline(tableOutline);

    /// <summary>Explains how to take a good photo.</summary>
    [Operation]
    public void ShowARInstructions()
    {
        if (isARSupported) ShowTutorial(drawingInstructions.Show);
        else drawingInstructions.Show();
    }

    /// <summary>Saves that the player knows how to move the outline.</summary>
    public void CompleteARInteractionTutorial() => TutorialSerializer.SaveTutorialCompleted(Tutorials.ARInteractionIntroduction);

    private void ShowCharacterOverlay(int number)
    {
        currentCharacterOverlay = (CharOverlayType)number;
        characterMaskImage.Picture = Sizes[number].Mask;
        OnCharacterOverlayChanged.Raise(number);
    }

    private void ShowOutline(Picture outline)
    {
        if (characterMaskImage.IsDestroyed) return; // the scene was left while a photo was being taken
        presetButtons.Object.Active = false;
        characterMaskImage.Picture = outline;
    }

    private void ShowTutorial(Action next)
    {
        onConfirmed = next;
        ARInteractionTutorial.Active = true;
    }

    private void OnInstructionConfirmed()
    {
        var next = onConfirmed;
        onConfirmed = null;
        ARInteractionTutorial.Active = false;
        next?.Invoke();
    }
}
