using System.Numerics;
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Editing;
using Game.Diy.People;

namespace Game.Picker.Editing;

/// <summary>Plays an expression of somebody made from photos, and shows its faces on a film strip. One that is chosen can be moved, sized and photographed anew.</summary>
public sealed class AnimationEditorMenu : Component
{
    private const string HardReset = "HardReset";
    private const double TimeBeforePlaying = 0.5;

    [Setup] private List<AnimationTriggerData> animationTriggerDataList = [];
    [Setup] private List<FrameData> frameDataList = [];
    [Setup] private List<CustomDisplayName> customDisplayNames = [];
    [Setup] private string reset = ""; // the trigger that puts the face back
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
    private bool isDisplayingFaceAnimation; // its trigger was set, and the face not put back since
    private Routine? starting;

    /// <summary>A face on the strip was chosen.</summary>
    public event Action<string>? onFrameSelectedEvent;

    /// <summary>Whose expressions they are.</summary>
    /// <param name="turnOffAnimationEditorMenu">The player is done with one.</param>
    public void Initialize(CreateCharacterFromImages createCharacter, Animator? currentAnimator, Action turnOffAnimationEditorMenu) =>
        (this.createCharacter, characterAnimator, turnOffAnimationEditionMenu) = (createCharacter, currentAnimator, turnOffAnimationEditorMenu);

    /// <summary>Opens an expression, which begins to play a moment later.</summary>
    public void StartEditing(string characterLabel)
    {
        if (createCharacter.Alive() is not { } rig) return;
        rig.Object.SetParent(characterPreviewParentTransform, keepPlace: false);
        rig.Object.LocalPosition = Vector3.Zero;
        StopListening();
        doneButton.OnClick += TurnOffAnimationEditionMenu;
        frameText.Text = DisplayNameOf(characterLabel);
        currentAnimationTrigger = animationTriggerDataList.FindLast(its => its.characterLabel == characterLabel)?.animationTrigger ?? "";
        ShowWhetherPlaying(true);
        StopRoutine(starting);
        starting = StartRoutine(WaitAndSetAnimatior());
        DrawFrames(rig, frameDataList.FindLast(its => its.characterLabel == characterLabel)?.frames ?? []);
        transformationPlugin.OnObjectSelectedEvent += OnObjectSelectedEvent;
    }

    /// <summary>Plays on, or holds still.</summary>
    [Operation]
    public void ToggleAnimation()
    {
        if (isPlayingAnimation)
        {
            PauseAnimation();
            return;
        }
        characterAnimator.Alive()?.Enabled = true;
        ShowWhetherPlaying(true);
        ShowChosenFrame(null);
        SetFaceTrigger();
        transformationPlugin.LetGo();
    }

    /// <summary>She holds the face that she makes.</summary>
    public void PauseAnimation()
    {
        StopRoutine(starting);
        characterAnimator.Alive()?.Enabled = false;
        ShowWhetherPlaying(false);
    }

    public void StopPlayingAnimation()
    {
        StopRoutine(starting);
        characterAnimator.Alive()?.SetTrigger(HardReset);
        isDisplayingFaceAnimation = false;
        ShowWhetherPlaying(false);
    }

    /// <summary>Puts the face back, before it is photographed.</summary>
    public void ResetAnimation()
    {
        if (!isDisplayingFaceAnimation) return;
        characterAnimator.Alive()?.SetTrigger(reset);
        isDisplayingFaceAnimation = false;
    }

    /// <summary>She has her usual face again.</summary>
    public void CloseEditing()
    {
        StopListening();
        characterAnimator.Alive()?.Enabled = true;
        StopPlayingAnimation();
        createCharacter.Alive()?.SetUpCharacterForEditing();
    }

    /// <summary>The player is done with this expression.</summary>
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
        yield return Wait.Seconds(TimeBeforePlaying);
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
        foreach (var last in frameButtons) last.Object.Destroy();
        frameButtons.Clear();
        foreach (var frame in frames)
        {
            var button = frameButtonPrefab.Object.Copy().Get<FrameButton>()!;
            button.Object.SetParent(frameButtonParent, keepPlace: false);
            button.Draw(rig.FetchCurrentImage(frame), frame, DisplayNameOf(frame), rig, OnFrameSelected);
            frameButtons.Add(button);
        }
    }

    private void OnFrameSelected(string frame)
    {
        PauseAnimation();
        frameText.Text = DisplayNameOf(frame);
        ShowChosenFrame(frame);
        onFrameSelectedEvent.Raise(frame);
    }

    private void OnObjectSelectedEvent(SceneObject part) => PauseAnimation();

    private void ShowChosenFrame(string? frame) => frameButtons.ForEach(button => button.ShowWhetherChosen(frame));

    private void ShowWhetherPlaying(bool isPlaying) => (isPlayingAnimation, playButton.Active, pauseButton.Active) = (isPlaying, !isPlaying, isPlaying);

    private string DisplayNameOf(string characterLabel) => customDisplayNames.FindLast(its => its.characterLabel == characterLabel)?.displayName ?? characterLabel;

    /// <summary>An expression, and what makes her play it.</summary>
    public sealed class AnimationTriggerData
    {
        [Setup] public string characterLabel { get; private set; } = "";
        [Setup] public string animationTrigger { get; private set; } = "";
    }

    /// <summary>An expression, and the faces that it goes through.</summary>
    public sealed class FrameData
    {
        [Setup] public string characterLabel { get; private set; } = "";
        [Setup] public List<string> frames { get; private set; } = [];
    }

    /// <summary>What a face is called on the screen.</summary>
    public sealed class CustomDisplayName
    {
        [Setup] public string characterLabel { get; private set; } = "";
        [Setup] public string displayName { get; private set; } = "";
    }
}
