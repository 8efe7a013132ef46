using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Audio;
using Game.App.Screens;
using Game.Behaviours.Looks;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Places;
using Game.WorldModel.Made;

namespace Game.Picker.People;

/// <summary>A person in a list: what she looks like, and her name.</summary>
public partial class CharacterPickerButton : Component, IScrollViewCulled
{
    private const float AdultScale = 13;
    private const float ChildScale = 15;

    [Setup] private SceneObject displayArea = null!;
    [Setup] private Fade shade = null!; // over all that is shown of her
    [Setup] private Color silhouetteColor = Color.Black; // and the light tone of the same ink
    [Setup] private Color silhouetteLight = Color.White;
    [Setup] private Label displayText = null!;
    [Setup] private SceneObject child = null!;
    [Setup] private SceneObject? newItemsDot;
    [Setup] private float scrollSpeed = 500; // of somebody who slides home, in world units a second

    private bool isVisible = true;
    private Routine? slideCharacterCoroutine;

    /// <summary>She was chosen, by her whole name.</summary>
    public event Action<string>? onButtonClickedEvent;

    public event Action<string>? onDragStartEvent;

    /// <summary>What lists know her by. Of people whom players made, it is the name without its maker.</summary>
    public string CharacterId { get; private set; } = "";

    public string CharacterName => CharacterId;

    public string objectName { get; private set; } = "";

    public SceneObject DisplayArea => displayArea;

    public SceneObject Child => child;

    /// <summary>Her likeness; nothing for people who are shown by a picture.</summary>
    public SceneObject? CharacterGO { get; private set; }

    /// <summary>A player made her.</summary>
    public bool IsDiy { get; private set; }

    /// <summary>There are clothes for her that nobody has looked at.</summary>
    public bool HasUnlockedOutfits { get; protected set; }

    /// <summary>Where somebody who slides home puts her feet.</summary>
    private Vector3 Home => displayArea.Position;

    /// <summary>How large she is here, beside how large she is in the place.</summary>
    private float SizeOfLikeness => CharacterGO.Alive() is { } likeness ? MathF.Abs(likeness.ToWorld.M22) : 1;

    /// <summary>She is out, or was chosen.</summary>
    public bool selected { get; protected set; }

    protected bool highlighted { get; private set; }

    public virtual void Draw(Character character)
    {
        var (name, made) = (character.GetName(), character.Get<DIYObject>());
        if (made is { Type: not DiyObjectType.PresetCharacter, CustomDisplayTexture: { } picture })
        {
            DrawDiy(made.Type, picture, name, made.DisplayName, null);
            return;
        }
        DisplayName = DIYObjectLibrary.GetNameWithoutDeviceId(name);
        Introduce(DisplayName, name, DisplayName);
        if (made is not null) (IsDiy, diyObjectType) = (true, made.Type);
        SpawnCharacterInButton(character);
    }

    public void ShowChild() => SwitchChild(true);

    public void UpdateDisplayText(string text) => displayText.Text = text;

    public void ShowNotificationButton(bool isShown)
    {
        HasUnlockedOutfits = isShown;
        newItemsDot?.Active = isShown;
    }

    /// <summary>What she is printed in while she isn't herself.</summary>
    protected virtual Ink Print => new(silhouetteColor, silhouetteLight);

    /// <summary>She is a silhouette that can't be chosen, or herself again.</summary>
    public void SetVisualStatus(bool shouldDisplay)
    {
        SetSilhouette(!shouldDisplay);
        SetInteractable(shouldDisplay);
    }

    public void ApplySilhouette() => shade.Ink = Print;

    public void RemoveSilhouette() => shade.Ink = null;

    public void SetSilhouette(bool isOn)
    {
        if (isOn) ApplySilhouette();
        else RemoveSilhouette();
    }

    public virtual void ForceSetSelected() => selected = true;

    public virtual void ForceSetDeselected() => selected = false;

    public virtual void ForceSetHighlighted() => highlighted = true;

    public virtual void ForceResetHighlighted() => highlighted = false;

    public virtual void SetInteractable(bool isInteractable) => Get<Button>()?.Interactable = isInteractable;

    /// <summary>The player chose her, or changed her mind.</summary>
    [Operation]
    public virtual void OnCharacterSelected()
    {
        ShowNotificationButton(false);
        selected = !selected;
        AnnounceChoice();
    }

    [Operation]
    public virtual void OnCharacterDragged() => onDragStartEvent.Raise(objectName);

    /// <summary>Somebody goes home: she slides into a cell and is gone from the place.</summary>
    public void LerpCharacter(Character character, CharacterPickerButton button, CharacterSpawner spawner)
    {
        StopRoutine(slideCharacterCoroutine);
        Get<SFXPlayer>()?.PlaySFXClip02();
        if (IsActiveAndEnabled) slideCharacterCoroutine = StartRoutine(LerpCharacterToSilhouettePosition(character, button, spawner));
        else spawner.TakeHome(character);
    }

    bool IScrollViewCulled.isNull() => IsGone;

    Vector2 IScrollViewCulled.GetPosition() => Object.Position.Flat();

    void IScrollViewCulled.Show(ScrollViewCuller culler) => ShowChild();

    void IScrollViewCulled.Hide() => SwitchChild(false);

    /// <summary>Whatever is chosen for her dresses her, here as in the room.</summary>
    protected static SceneObject MakeLikeness(Character character, SceneObject holder)
    {
        var likeness = Likeness.Make(character.Object, holder, keep: static part => part is CharacterCustomizer or Reskinner or Recolorer or TypeOfCharacter);
        likeness.Get<CharacterCustomizer>()?.TakeNameOf(character);
        likeness.LocalPosition = default;
        likeness.LocalScale = new Vector3(likeness.Get<CharacterCustomizer>() is { characterType: CharacterCustomizer.CharacterType.Adult } ? AdultScale : ChildScale);
        return likeness;
    }

    protected void AnnounceChoice() => onButtonClickedEvent.Raise(objectName);

    private void Introduce(string id, string fullName, string displayName)
    {
        (CharacterId, objectName) = (id, fullName);
        Object.Name = $"Cell{id}"; // whoever looks for her by name shall find herself
        UpdateDisplayText(displayName);
    }

    private void SpawnCharacterInButton(Character character) => CharacterGO = MakeLikeness(character, displayArea);

    private void SwitchChild(bool isOn)
    {
        if (isVisible == isOn) return;
        isVisible = child.Active = isOn;
    }

    private IEnumerator<Wait> LerpCharacterToSilhouettePosition(Character character, CharacterPickerButton button, CharacterSpawner spawner)
    {
        yield return Wait.Frame; // whoever has just let go of her is done with her by then
        if (character.IsGone) yield break;
        var thing = character.Object;
        var (start, size) = (thing.Position, thing.LocalScale);
        try
        {
            spawner.LiftHome(character);
            var time = Vector2.Distance(start.Flat(), button.Home.Flat()) / scrollSpeed;
            for (var elapsed = 0f; elapsed < time && !character.IsGone; elapsed += Time.Delta)
            {
                thing.Position = Vector3.Lerp(start, button.Home with { Z = start.Z }, elapsed / time);
                thing.LocalScale = Vector3.Lerp(size, size * button.SizeOfLikeness, elapsed / time);
                yield return Wait.Frame;
            }
        }
        finally
        {
            // Also when the page closes over her.
            if (!thing.IsGone) thing.LocalScale = size;
            spawner.Alive()?.TakeHome(character);
        }
    }
}
