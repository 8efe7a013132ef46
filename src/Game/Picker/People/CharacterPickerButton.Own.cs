using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.Post;
using Game.WorldModel.Made;

namespace Game.Picker.People;

// Somebody whom a player made. From photos, she is shown by her picture.
public partial class CharacterPickerButton
{
    private const string DeleteTitle = "Delete Person";

    [Setup] private Image? displayImage;
    [Setup] private Button? nameEditButton;
    [Setup] private APIUIMessageData? messageData;

    private EnterNamePanel? enterNamePanel;
    private string displayName = "";

    /// <summary>The player wants somebody gone for good: what to do then, what to ask before, her picture, and a title.</summary>
    public static event Action<Action, string, Picture?, string>? OnDeleteButtonPressedEvent;

    /// <summary>The player wants to change somebody made from photos: her kind, and her whole name.</summary>
    public static event Action<DiyObjectType, string>? OnEditCharacterPressedEvent;

    public DiyObjectType diyObjectType { get; private set; }

    public string DisplayName
    {
        get => displayName;
        set => UpdateDisplayText(displayName = value);
    }

    public bool HasDisplayImage => displayImage is { Picture: not null };

    /// <param name="displayTexture">What she looks like.</param>
    /// <param name="fullName">Her name, "#" and the maker's id.</param>
    /// <param name="shownName">What the player calls her.</param>
    /// <param name="namePanelToUse">Asks for another name.</param>
    public virtual void DrawDiy(DiyObjectType type, Picture displayTexture, string fullName, string shownName, EnterNamePanel? namePanelToUse)
    {
        (IsDiy, diyObjectType, displayName) = (true, type, shownName);
        Introduce(DIYObjectLibrary.GetNameWithoutDeviceId(fullName), fullName, shownName);
        UpdateDisplayImage(displayTexture);
        // Those made from several photos get their name in the workshop.
        if (type != DiyObjectType.SingleCharacter || namePanelToUse is null || nameEditButton is null) return;
        enterNamePanel = namePanelToUse;
        nameEditButton.Object.Active = true;
        nameEditButton.OnClick += EditName;
    }

    /// <summary>She was changed, and looks like this now.</summary>
    public void UpdateDisplayImage(Picture picture)
    {
        if (CharacterGO is not null)
        {
            KeepPortrait(picture);
            return;
        }
        if (displayImage is null || displayImage.Picture == picture) return;
        TextureMemoryManager.Add(picture, Object);
        if (displayImage.Picture is { } last) TextureMemoryManager.Remove(last, Object);
        (displayImage.Picture, displayImage.Object.Active) = (picture, true);
    }

    public void EditObject()
    {
        if (IsDiy && CharacterGO is null) OnEditCharacterPressedEvent.Raise(diyObjectType, objectName);
    }

    public void ShowDeleteConfirmation()
    {
        if (IsDiy) OnDeleteButtonPressedEvent.Raise(DeleteObject, messageData?.AskToDelete(displayText.Text) ?? "", Portrait, DeleteTitle);
    }

    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object, true);

    private void DeleteObject()
    {
        if (ObjectPickerDelegate.GetCharacterSpawner() is { } spawner) spawner.SayFarewell(objectName, DeleteForGood);
        else DeleteForGood();
    }

    private void DeleteForGood()
    {
        if (CharacterGO is not null) DIYObjectLibrary.Instance?.GetPresetCharacter(objectName)?.Get<DIYObject>()!.Delete(); // whoever keeps her clothes hears of it
        else DIYObjectLibrary.Instance?.Delete(diyObjectType, objectName);
        UploadedObjectLibrary.DeleteFromLibrary(GalleryKey, isScene: false);
        ObjectPicker.CharacterInstance?.RemoveCharactersFromLists(this);
        Object.Destroy();
    }

    private void EditName() => Renaming.Ask(enterNamePanel, diyObjectType, objectName, CharacterId, DisplayName, newName => DisplayName = newName);
}
