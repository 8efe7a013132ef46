using Engine.Interface;
using Engine.Objects;
using Game.Guided;
using Game.Guided.Talking;
using Game.UserScenes;

namespace Game.PlaceTutorials;

/// <summary>Teaches how to choose a wall and a floor, with the birthday looks. Completed when the player closes the picker.</summary>
public sealed class WallpaperTutorial : DIYTutorial
{
    private const string WallSkin = "BirthDay";
    private const string FloorSkin = "Floor_Birthday";
    private const float LookDelay = 1;
    private const float PageTurnDelay = 0.5f;

    [Setup] private BGPicker bGPicker = null!;
    [Setup] private Button closeButton = null!;
    [Setup] private Dialogue? wallpaperDialogue;
    [Setup] private DisableButtonsForTutorial? disableButtonsForTutorial;

    private BGPickerButton? bGPickerButton;

    /// <summary>The objects that are highlighted on the way to an item.</summary>
    public enum Positions { skin = 0, tab = 1, subtab = 2, actual = 3 }

    protected override SceneObject? Find(string path) => path switch
    {
        nameof(Positions.skin) => GetIfVisible(bGPickerButton?.Object),
        nameof(Positions.tab) => GetIfVisible(bGPicker.GetOverlayButton(BGPicker.FLOOR_SECTION)?.Object),
        _ => base.Find(path),
    };

    /// <summary>Shows no pictures, since the looks are pictures themselves.</summary>
    protected override void OnIntroductionDialoguesEnded() { }

    protected override void HighlightSecondaryMenuButton() => ShowDialogue();

    protected override void CleanUp()
    {
        RestrictTo(null);
        base.CleanUp();
    }

    protected override void OnFinished() => SetUpEndTutorial();

    private void ShowDialogue()
    {
        bGPicker.SetCurrentSection(BGPicker.WALL_SECTION);
        SetupEndTutorial();
    }

    /// <summary>Asks the player to choose the birthday wall, unless it is there already.</summary>
    private void SetupEndTutorial()
    {
        RestrictTo(WallSkin);
        if (bGPickerButton is { IsChosen: true }) StartFloorTutorial();
        else
        {
            Continue(new Step
            {
                says = wallpaperDialogue, targets = [nameof(labels.mainCamera), nameof(Positions.skin)], until = Until.Painted,
                then = StartFloorTutorial
            });
        }
    }

    /// <summary>Continues with the floor, after a moment to look at the new wall.</summary>
    private void StartFloorTutorial()
    {
        RestrictTo(null);
        Continue(new Step { pause = LookDelay, then = FloorTutorial });
    }

    private void FloorTutorial() => Continue(new Step
    {
        targets = [nameof(labels.mainCamera), nameof(Positions.tab)], until = Until.Pressed, then = ShowSettingFloorTutorial
    });

    /// <summary>Asks the player to choose the birthday floor, unless it is there already.</summary>
    private void ShowSettingFloorTutorial()
    {
        RestrictTo(FloorSkin);
        if (bGPickerButton is { IsChosen: true }) ShowEndTutorial();
        else
        {
            Continue(new Step
            {
                pause = PageTurnDelay, targets = [nameof(labels.mainCamera), nameof(Positions.skin)], until = Until.Painted,
                then = ShowEndTutorial
            });
        }
    }

    /// <summary>Continues with the end, after a moment to look at the new floor.</summary>
    private void ShowEndTutorial()
    {
        RestrictTo(null);
        Continue(new Step { pause = LookDelay, then = ActuallyEndTutorial });
    }

    /// <summary>Asks the player to close the picker, unless it is closed already.</summary>
    private void ActuallyEndTutorial()
    {
        if (closeButton.Object.IsActive) Continue(new Step { target = closeButton.Object, until = Until.Pressed });
    }

    /// <summary>Completes the tutorial after the picker was closed.</summary>
    private void SetUpEndTutorial()
    {
        EndTutorial();
        disableButtonsForTutorial.Alive()?.DisableObjects();
    }

    /// <summary>Enables a single look, or all of them if the name is null.</summary>
    private void RestrictTo(string? skin)
    {
        bGPickerButton.Alive()?.ToggleArrow(false);
        bGPicker.ToggleButtons(shouldDisableButtons: skin is not null);
        bGPickerButton = skin is null ? null : bGPicker.EnableButton(skin);
    }
}
