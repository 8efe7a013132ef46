using Engine.Interface;
using Engine.Objects;
using Game.Guided;
using Game.Guided.Talking;
using Game.UserScenes;

namespace Game.Lessons;

/// <summary>Teaches to choose walls and floors, with those of a birthday: the wall, then the tab of the floors, then the floor. It is learned when the samples are closed.</summary>
public sealed class WallpaperTutorial : DIYTutorial
{
    private const string WallSkin = "BirthDay";
    private const string FloorSkin = "Floor_Birthday";
    private const float PauseToLook = 1;
    private const float PauseToTurnPage = 0.5f;

    [Setup] private BGPicker bGPicker = null!;
    [Setup] private Button closeButton = null!;
    [Setup] private Dialogue? wallpaperDialogue;
    [Setup] private DisableButtonsForTutorial? disableButtonsForTutorial;

    private BGPickerButton? bGPickerButton;

    /// <summary>What is lit on the way to a thing.</summary>
    public enum Positions { skin = 0, tab = 1, subtab = 2, actual = 3 }

    protected override SceneObject? Find(string path) => path switch
    {
        nameof(Positions.skin) => InSight(bGPickerButton?.Object),
        nameof(Positions.tab) => InSight(bGPicker.GetOverlayButton(BGPicker.FLOOR_SECTION)?.Object),
        _ => base.Find(path),
    };

    /// <summary>The samples are pictures enough.</summary>
    protected override void OnIntroductionDialoguesEnded() { }

    protected override void HighlightSecondaryMenuButton() => ShowDialogue();

    protected override void Leave()
    {
        Choose(null);
        base.Leave();
    }

    protected override void OnLearned() => SetUpEndTutorial();

    private void ShowDialogue()
    {
        bGPicker.SetCurrentSection(BGPicker.WALL_SECTION);
        SetupEndTutorial();
    }

    private void SetupEndTutorial()
    {
        Choose(WallSkin);
        if (bGPickerButton is { IsChosen: true }) StartFloorTutorial();
        else Continue(new Step { says = wallpaperDialogue, way = [nameof(labels.mainCamera), nameof(Positions.skin)], until = Until.Painted, then = StartFloorTutorial });
    }

    /// <summary>The wall is chosen, and worth a look.</summary>
    private void StartFloorTutorial()
    {
        Choose(null);
        Continue(new Step { pause = PauseToLook, then = FloorTutorial });
    }

    private void FloorTutorial() => Continue(new Step { way = [nameof(labels.mainCamera), nameof(Positions.tab)], until = Until.Pressed, then = ShowSettingFloorTutorial });

    private void ShowSettingFloorTutorial()
    {
        Choose(FloorSkin);
        if (bGPickerButton is { IsChosen: true }) ShowEndTutorial();
        else Continue(new Step { pause = PauseToTurnPage, way = [nameof(labels.mainCamera), nameof(Positions.skin)], until = Until.Painted, then = ShowEndTutorial });
    }

    /// <summary>The floor as well.</summary>
    private void ShowEndTutorial()
    {
        Choose(null);
        Continue(new Step { pause = PauseToLook, then = ActuallyEndTutorial });
    }

    /// <summary>Only the way out is left.</summary>
    private void ActuallyEndTutorial() => Continue(new Step { target = closeButton.Object, until = Until.Pressed });

    /// <summary>The samples were closed.</summary>
    private void SetUpEndTutorial()
    {
        EndTutorial();
        disableButtonsForTutorial.Alive()?.DisableObjects();
    }

    /// <summary>Only this sample can be chosen; without a name all can.</summary>
    private void Choose(string? skin)
    {
        bGPickerButton.Alive()?.ToggleArrow(false);
        bGPicker.ToggleButtons(shouldDisableButtons: skin is not null);
        bGPickerButton = skin is null ? null : bGPicker.EnableButton(skin);
    }
}
