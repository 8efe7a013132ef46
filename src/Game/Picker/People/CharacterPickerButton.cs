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
using Game.WorldModel.DiyObjects;

namespace Game.Picker.People;

/// <summary>A cell that shows a character and its name.</summary>
public partial class CharacterPickerButton : Component, IScrollViewCulled
{
    private const float AdultScale = 13;
    private const float ChildScale = 15;

    [Setup] private SceneObject displayArea = null!;
    [Setup] private Fade shade = null!; // covers the preview
    [Setup] private Color silhouetteColor = Color.Black; // the dark tone of the silhouette
    [Setup] private Color silhouetteLight = Color.White; // the light tone of the silhouette
    [Setup] private Label displayText = null!;
    [Setup] private SceneObject child = null!;
    [Setup] private SceneObject? newItemsDot;
    [Setup] private float scrollSpeed = 500; // of a character that returns to its cell, in world units per second

    private bool isVisible = true;
    private Routine? slideCharacterCoroutine;

    /// <summary>Raised with the full name when the character is chosen.</summary>
    public event Action<string>? onButtonClickedEvent;

    public event Action<string>? onDragStartEvent;

    /// <summary>The name that lists use for the character. For own characters it has no device id.</summary>
    public string CharacterId { get; private set; } = "";

    public string CharacterName => CharacterId;

    /// <summary>The character's full name.</summary>
    public string objectName { get; private set; } = "";

    public SceneObject DisplayArea => displayArea;

    public SceneObject Child => child;

    /// <summary>The preview; null for characters that are shown by a picture.</summary>
    public SceneObject? CharacterGO { get; private set; }

    /// <summary>Whether a player has made the character.</summary>
    public bool IsDiy { get; private set; }

    /// <summary>Whether there are clothes for the character that the player hasn't seen yet.</summary>
    public bool HasUnlockedOutfits { get; protected set; }

    /// <summary>The position to which a returning character moves.</summary>
    private Vector3 ReturnPosition => displayArea.Position;

    /// <summary>The scale of the preview compared with the character in the place.</summary>
    private float PreviewScale => CharacterGO.Alive() is { } preview ? MathF.Abs(preview.ToWorld.M22) : 1;

    /// <summary>Whether the character is in a place, or was chosen.</summary>
    public bool selected { get; protected set; }

    protected bool highlighted { get; private set; }

    public virtual void Draw(Character character)
    {
        var name = character.GetName();
        var diyObject = character.Get<DIYObject>();
        if (diyObject is { Type: not DiyObjectType.PresetCharacter, CustomDisplayTexture: { } picture })
        {
            DrawDiy(diyObject.Type, picture, name, diyObject.DisplayName, null);
            return;
        }
        var id = DIYObjectLibrary.GetNameWithoutDeviceId(name);
        DisplayName = diyObject is { DisplayName.Length: > 0 } ? diyObject.DisplayName : id;
        SetNames(id, name, DisplayName);
        if (diyObject is not null)
        {
            IsDiy = true;
            diyObjectType = diyObject.Type;
        }
        SpawnCharacterInButton(character);
    }

    public void ShowChild() => SetChildActive(true);

    public void UpdateDisplayText(string text) => displayText.Text = text;

    public void ShowNotificationButton(bool isShown)
    {
        HasUnlockedOutfits = isShown;
        newItemsDot?.Active = isShown;
    }

    /// <summary>The colours of the silhouette.</summary>
    protected virtual Duotone SilhouetteColors => new(silhouetteColor, silhouetteLight);

    /// <summary>Shows the character as it is, or as a silhouette that can't be chosen.</summary>
    public void SetVisualStatus(bool shouldDisplay)
    {
        SetSilhouette(!shouldDisplay);
        SetInteractable(shouldDisplay);
    }

    public void ApplySilhouette() => shade.Duotone = SilhouetteColors;

    public void RemoveSilhouette() => shade.Duotone = null;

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

    /// <summary>Selects the character, or deselects it if it is selected.</summary>
    [Operation]
    public virtual void OnCharacterSelected()
    {
        ShowNotificationButton(false);
        selected = !selected;
        RaiseClicked();
    }

    [Operation]
    public virtual void OnCharacterDragged() => onDragStartEvent.Raise(objectName);

    /// <summary>Moves a character from the place into a cell, and then removes it from the place.</summary>
    public void LerpCharacter(Character character, CharacterPickerButton button, CharacterSpawner spawner)
    {
        StopRoutine(slideCharacterCoroutine);
        Get<SFXPlayer>()?.PlaySFXClip02();
        if (IsActiveAndEnabled) slideCharacterCoroutine = StartRoutine(LerpCharacterToSilhouettePosition(character, button, spawner));
        else spawner.RemoveFromPlace(character);
    }

    bool IScrollViewCulled.isNull() => IsDestroyed;

    Vector2 IScrollViewCulled.GetPosition() => Object.Position.Flat();

    void IScrollViewCulled.Show(ScrollViewCuller culler) => ShowChild();

    void IScrollViewCulled.Hide() => SetChildActive(false);

    /// <summary>Creates a preview that wears the character's clothes, even if they are changed later.</summary>
    protected static SceneObject CreatePreview(Character character, SceneObject holder)
    {
        var preview = ObjectPreview.Make(
            character.Object, holder, keep: static part => part is CharacterCustomizer or Reskinner or Recolorer or TypeOfCharacter);
        preview.Get<CharacterCustomizer>()?.SetNameFrom(character);
        preview.LocalPosition = default;
        preview.LocalScale = new Vector3(
            preview.Get<CharacterCustomizer>() is { characterType: CharacterCustomizer.CharacterType.Adult } ? AdultScale : ChildScale);
        return preview;
    }

    protected void RaiseClicked() => onButtonClickedEvent.Raise(objectName);

    private void SetNames(string id, string fullName, string displayName)
    {
        CharacterId = id;
        objectName = fullName;
        Object.Name = $"Cell{id}"; // the prefix keeps the cell from being found instead of the character
        UpdateDisplayText(displayName);
    }

    private void SpawnCharacterInButton(Character character) => CharacterGO = CreatePreview(character, displayArea);

    private void SetChildActive(bool isOn)
    {
        if (isVisible == isOn) return;
        isVisible = isOn;
        child.Active = isOn;
    }

    private IEnumerator<Wait> LerpCharacterToSilhouettePosition(Character character, CharacterPickerButton button, CharacterSpawner spawner)
    {
        yield return Wait.Frame; // the end of the drag has been handled by then
        if (character.IsDestroyed) yield break;
        var characterObject = character.Object;
        var start = characterObject.Position;
        var scale = characterObject.LocalScale;
        try
        {
            spawner.Detach(character);
            var duration = Vector2.Distance(start.Flat(), button.ReturnPosition.Flat()) / scrollSpeed;
            for (var elapsed = 0f; elapsed < duration && !character.IsDestroyed; elapsed += Time.Delta)
            {
                characterObject.Position = Vector3.Lerp(start, button.ReturnPosition with { Z = start.Z }, elapsed / duration);
                characterObject.LocalScale = Vector3.Lerp(scale, scale * button.PreviewScale, elapsed / duration);
                yield return Wait.Frame;
            }
        }
        finally
        {
            // Also if the catalogue is closed meanwhile.
            if (!characterObject.IsDestroyed) characterObject.LocalScale = scale;
            spawner.Alive()?.RemoveFromPlace(character);
        }
    }
}
