/*
 * Switches the character editor between its main screen and the editing of a single expression,
 * and keeps the menus for adding and changing expressions in step with the character. Open calls
 * InitializeExpressions for each character, after setting createCharacter, which
 * UpdateAnimatonSelectionMenus reads without a null check. StartAnimationEditing shows the
 * animation screen; TurnOffAnimationEditionMenu, handed to animationEditorMenu as a callback,
 * brings the main one back.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.People;

namespace Game.Picker.Editing;

// Expressions. New ones can be added to the character, and existing ones changed face by face.
public sealed partial class CharacterEditorMenu
{
    private const double IdleDelay = 0.25;

    [Setup] private AnimationEditorMenu animationEditorMenu = null!;
    [Setup] private List<AnimationSelectionMenu> animationSelectionMenus = [];
    [Setup] private Button addAnimationButton = null!;
    [Setup] private Button editAnimationButton = null!;
    [Setup] private Button animationEditMenuCaptureImageButton = null!;
    [Setup] private SceneObject mainUI = null!;
    [Setup] private SceneObject animationEditingUI = null!;
    /// <summary>
    /// Labels in this list are treated as faces instead of body parts, both on selection and after
    /// a new photo.
    /// </summary>
    [Setup] private List<string> expressions = [];
    [Setup] private Controller editCharAnimator = null!;
    [Setup] private string OnIdleDisplay = ""; // an animator trigger

    private Animator? characterAnimator;
    /// <summary>
    /// Changed only along with the two screens. While true, closing the dialog ends the expression
    /// instead of leaving the editor.
    /// </summary>
    private bool isEditingAnimations;

    /// <summary>Opens an expression of the character.</summary>
    [Operation]
    public void StartAnimationEditing(string label)
    {
        if (createCharacter is null) return;
        characterLabel = label;
        HideMenus();
        animationEditorMenu.StartEditing(label);
        DeselectPart();
        ShowAnimationEditing(true);
    }

    /// <summary>Updates which expressions can be added and which can be changed.</summary>
    public void UpdateAnimatonSelectionMenus()
    {
        var addedAnimations = createCharacter!.AddedAnimations;
        foreach (var menu in animationSelectionMenus) menu.UpdateMenu(addedAnimations);
        // With an empty expressions list the count comparison below is false, so expressions[0]
        // isn't read.
        editAnimationButton.Interactable = addedAnimations.Count > 0;
        // A character that is a single picture has no expressions.
        addAnimationButton.Interactable =
            addedAnimations.Count < expressions.Count && createCharacter.GetBodyPart(expressions[0]) is not null;
    }

    private void InitializeExpressions(CreateCharacterFromImages rig)
    {
        characterAnimator = rig.Get<Animator>();
        characterAnimator?.Controllers = [editCharAnimator];
        foreach (var menu in animationSelectionMenus) menu.ResetMenu();
        HideMenus();
        ShowAnimationEditing(false);
        UpdateAnimatonSelectionMenus();
        animationEditorMenu.Initialize(rig, characterAnimator, TurnOffAnimationEditionMenu);
        StartRoutine(Idle());

        IEnumerator<Wait> Idle()
        {
            yield return Wait.Seconds(IdleDelay);
            // The editor may have been closed during the delay, which destroys the character.
            characterAnimator.Alive()?.SetTrigger(OnIdleDisplay);
        }
    }

    private void OnAnimationFrameSelected(string label) => createCharacter.Alive()?.SelectObject(label);

    private void TurnOffAnimationEditionMenu()
    {
        DeselectPart();
        ShowAnimationEditing(false);
        // The main screen is already back by now, even if the character is gone.
        if (createCharacter.Alive() is not { } rig) return;
        rig.Object.SetParent(characterParentUIRect, keepWorldTransform: false);
        rig.Object.LocalPosition = Vector3.Zero;
    }

    private void ShowAnimationEditing(bool isShown)
    {
        isEditingAnimations = isShown;
        mainUI.Active = !isShown;
        animationEditingUI.Active = isShown;
    }

    private void ToggleMenu(AnimationSelectionMenu.MenuLabels label)
    {
        DeselectPart();
        // Tapping Add while its menu is open closes it; tapping Edit instead closes Add and opens
        // Edit.
        foreach (var menu in animationSelectionMenus) menu.Object.Active = menu.MenuLabel == label && !menu.Object.Active;
    }

    private void HideMenus()
    {
        foreach (var menu in animationSelectionMenus) menu.Object.Active = false;
    }

    private bool IsExpression(string label) => expressions.Contains(label);
}
