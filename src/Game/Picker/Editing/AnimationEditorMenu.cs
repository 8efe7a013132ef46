using System.Numerics;
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Editing;
using Game.Diy.People;

namespace Game.Picker.Editing;

/// <summary>
/// Plays an expression of a character made from photos, and shows its faces on a film strip. A chosen face can be moved, scaled and
/// photographed again.
/// </summary>
public sealed class AnimationEditorMenu : Component
{
    private const string HardReset = "HardReset";
    private const double PlayDelay = 0.5;

    [Setup] private List<AnimationTriggerData> animationTriggerDataList = [];
    [Setup] private List<FrameData> frameDataList = [];
    [Setup] private List<CustomDisplayName> customDisplayNames = [];
    [Setup] private string reset = ""; // the trigger that restores the usual face
    [Setup] private FrameButton frameButtonPrefab = null!;
    [Setup] private SceneObject frameButtonParent = null!;
    [Setup] private Label frameText = null!;
    [Setup] private SceneObject playButton = null!;
    [Setup] private SceneObject pauseButton = null!;
    [Setup] private Button doneButton = null!;
    [Setup] private TransformationPlugin transformationPlugin = null!;
    [Setup] private SceneObject characterPreviewParentTransform = null!;

    private readonly List<FrameButton> frameButtons = [];
    private CreateCharacterFromImages? createCharacter;
    private Animator? characterAnimator;
    private Action? turnOffAnimationEditionMenu;
    private string currentAnimationTrigger = "";
    private bool isPlayingAnimation;
    private bool isDisplayingFaceAnimation; // whether the face may differ from the usual one
    private Routine? playRoutine;

    /// <summary>Raised when a face on the film strip was chosen.</summary>
    public event Action<string>? onFrameSelectedEvent;

    /// <summary>Sets the character whose expressions are edited.</summary>
    /// <param name="turnOffAnimationEditorMenu">Called when the player has finished an expression.</param>
    public void Initialize(CreateCharacterFromImages createCharacter, Animator? currentAnimator, Action turnOffAnimationEditorMenu)
    {
        this.createCharacter = createCharacter;
        characterAnimator = currentAnimator;
        turnOffAnimationEditionMenu = turnOffAnimationEditorMenu;
    }

    /// <summary>Opens an expression, which starts to play after a short delay.</summary>
    public void StartEditing(string characterLabel)
    {
        if (createCharacter.Alive() is not { } rig) return;
        rig.Object.SetParent(characterPreviewParentTransform, keepWorldTransform: false);
        rig.Object.LocalPosition = Vector3.Zero;
        StopListening();
        doneButton.OnClick += TurnOffAnimationEditionMenu;
        frameText.Text = GetDisplayName(characterLabel);
        currentAnimationTrigger =
            animationTriggerDataList.FindLast(entry => entry.characterLabel == characterLabel)?.animationTrigger ?? "";
        UpdatePlayButtons(true);
        StopRoutine(playRoutine);
        playRoutine = StartRoutine(WaitAndSetAnimatior());
        DrawFrames(rig, frameDataList.FindLast(entry => entry.characterLabel == characterLabel)?.frames ?? []);
        transformationPlugin.OnObjectSelectedEvent += OnObjectSelectedEvent;
    }

    /// <summary>Plays or pauses the expression.</summary>
    [Operation]
    public void ToggleAnimation()
    {
        if (isPlayingAnimation)
        {
            PauseAnimation();
            return;
        }
        characterAnimator.Alive()?.Enabled = true;
        UpdatePlayButtons(true);
        ShowChosenFrame(null);
        SetFaceTrigger();
        transformationPlugin.ForceDeselect();
    }

    /// <summary>Stops at the present face.</summary>
    public void PauseAnimation()
    {
        StopRoutine(playRoutine);
        characterAnimator.Alive()?.Enabled = false;
        UpdatePlayButtons(false);
    }

    public void StopPlayingAnimation()
    {
        StopRoutine(playRoutine);
        characterAnimator.Alive()?.SetTrigger(HardReset);
        isDisplayingFaceAnimation = false;
        UpdatePlayButtons(false);
    }

    /// <summary>Restores the usual face, before a part is photographed.</summary>
    public void ResetAnimation()
    {
        if (!isDisplayingFaceAnimation) return;
        characterAnimator.Alive()?.SetTrigger(reset);
        isDisplayingFaceAnimation = false;
    }

    /// <summary>Updates the film strip after a face was photographed again.</summary>
    public void UpdateFrames() => frameButtons.ForEach(static button => button.UpdateIcon());

    /// <summary>Ends editing and restores the usual face.</summary>
    public void CloseEditing()
    {
        StopListening();
        characterAnimator.Alive()?.Enabled = true;
        StopPlayingAnimation();
        createCharacter.Alive()?.SetUpCharacterForEditing();
    }

    /// <summary>Ends editing and returns to the character's editor.</summary>
    public void TurnOffAnimationEditionMenu()
    {
        CloseEditing();
        turnOffAnimationEditionMenu?.Invoke();
    }

    private void StopListening()
    {
        doneButton.OnClick -= TurnOffAnimationEditionMenu;
        transformationPlugin.OnObjectSelectedEvent -= OnObjectSelectedEvent;
    }

    private IEnumerator<Wait> WaitAndSetAnimatior()
    {
        yield return Wait.Seconds(PlayDelay);
        characterAnimator.Alive()?.Enabled = true;
        SetFaceTrigger();
    }

    private void SetFaceTrigger()
    {
        characterAnimator.Alive()?.SetTrigger(currentAnimationTrigger);
        isDisplayingFaceAnimation = true;
    }

    private void DrawFrames(CreateCharacterFromImages rig, List<string> frames)
    {
        foreach (var button in frameButtons)
        {
            button.Object.Active = false; // otherwise it would be shown beside the new ones for a moment
            button.Object.Destroy();
        }
        frameButtons.Clear();
        foreach (var frame in frames)
        {
            var button = frameButtonPrefab.Object.Copy().Get<FrameButton>()!;
            button.Object.SetParent(frameButtonParent, keepWorldTransform: false);
            button.Draw(rig.FetchCurrentImage(frame), frame, GetDisplayName(frame), rig, OnFrameSelected);
            frameButtons.Add(button);
        }
    }

    private void OnFrameSelected(string frame)
    {
        PauseAnimation();
        frameText.Text = GetDisplayName(frame);
        ShowChosenFrame(frame);
        onFrameSelectedEvent.Raise(frame);
    }

    private void OnObjectSelectedEvent(SceneObject part) => PauseAnimation();

    private void ShowChosenFrame(string? frame) => frameButtons.ForEach(button => button.ShowWhetherChosen(frame));

    private void UpdatePlayButtons(bool isPlaying)
    {
        isPlayingAnimation = isPlaying;
        playButton.Active = !isPlaying;
        pauseButton.Active = isPlaying;
    }

    private string GetDisplayName(string characterLabel) =>
        customDisplayNames.FindLast(entry => entry.characterLabel == characterLabel)?.displayName ?? characterLabel;

    /// <summary>An expression, and the animator trigger that plays it.</summary>
    public sealed class AnimationTriggerData
    {
        [Setup] public string characterLabel { get; private set; } = "";
        [Setup] public string animationTrigger { get; private set; } = "";
    }

    /// <summary>An expression, and the faces that it consists of.</summary>
    public sealed class FrameData
    {
        [Setup] public string characterLabel { get; private set; } = "";
        [Setup] public List<string> frames { get; private set; } = [];
    }

    /// <summary>The display name of a face or expression.</summary>
    public sealed class CustomDisplayName
    {
        [Setup] public string characterLabel { get; private set; } = "";
        [Setup] public string displayName { get; private set; } = "";
    }
}
