using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.Diy.ToyCamera;
using Game.GalleryClient;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.People;

// Own characters. Those made from photos are shown by a picture.
public partial class CharacterPickerButton
{
    private const string DeleteTitle = "Delete Person";

    [Setup] private Image? displayImage;
    [Setup] private Button? nameEditButton;
    [Setup] private APIUIMessageData? messageData;

    private EnterNamePanel? enterNamePanel;
    private string displayName = "";

    /// <summary>Raised to ask whether to delete the character: action if the player agrees, question, picture and title.</summary>
    public static event Action<Action, string, Picture?, string>? OnDeleteButtonPressedEvent;

    /// <summary>Raised with type and full name when the player wants to edit a character made from photos.</summary>
    public static event Action<DiyObjectType, string>? OnEditCharacterPressedEvent;

    public DiyObjectType diyObjectType { get; private set; }

    public string DisplayName
    {
        get => displayName;
        set
        {
            displayName = value;
            UpdateDisplayText(value);
        }
    }

    public bool HasDisplayImage => displayImage is { Picture: not null };

    /// <param name="displayTexture">The character's picture.</param>
    /// <param name="fullName">The character's name, "#" and the id of the device on which it was made.</param>
    /// <param name="displayName">The display name.</param>
    /// <param name="namePanelToUse">Asks for another display name.</param>
    public virtual void DrawDiy(
        DiyObjectType type, Picture displayTexture, string fullName, string displayName, EnterNamePanel? namePanelToUse)
    {
        IsDiy = true;
        diyObjectType = type;
        this.displayName = displayName;
        SetNames(DIYObjectLibrary.GetNameWithoutDeviceId(fullName), fullName, displayName);
        UpdateDisplayImage(displayTexture);
        // Characters made from several photos are renamed in their editor.
        if (type != DiyObjectType.SingleCharacter || namePanelToUse is null || nameEditButton is null) return;
        enterNamePanel = namePanelToUse;
        nameEditButton.Object.Active = true;
        nameEditButton.OnClick += EditName;
    }

    /// <summary>Shows the new picture of a character that was changed.</summary>
    public void UpdateDisplayImage(Picture picture)
    {
        if (CharacterGO is not null)
        {
            ReplacePortrait(picture);
            return;
        }
        if (displayImage is null || displayImage.Picture == picture) return;
        TextureMemoryManager.Add(picture, Object);
        if (displayImage.Picture is { } previous) TextureMemoryManager.Remove(previous, Object);
        displayImage.Picture = picture;
        displayImage.Object.Active = true;
    }

    public void EditObject()
    {
        if (IsDiy && CharacterGO is null) OnEditCharacterPressedEvent.Raise(diyObjectType, objectName);
    }

    public void ShowDeleteConfirmation()
    {
        if (!IsDiy) return;
        OnDeleteButtonPressedEvent.Raise(DeleteObject, messageData?.GetDeleteQuestion(displayText.Text) ?? "", Portrait, DeleteTitle);
    }

    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object, true);

    private void DeleteObject()
    {
        if (ObjectPickerDelegate.GetCharacterSpawner() is { } spawner) spawner.DeleteCharacter(objectName, DeleteCharacter);
        else DeleteCharacter();
    }

    private void DeleteCharacter()
    {
        // Raises the event whose handler deletes the clothes.
        if (CharacterGO is not null) DIYObjectLibrary.Instance?.GetPresetCharacter(objectName)?.Get<DIYObject>()!.Delete();
        else
        {
            DIYObjectLibrary.Instance?.Delete(diyObjectType, objectName);
            // These pictures may show the person who was photographed.
            DIYSceneSerializer.RemoveLargePictures();
            PolaroidSerializer.Instance?.MakeAllPrivate();
        }
        UploadedObjectLibrary.DeleteFromLibrary(GalleryKey, isScene: false);
        ObjectPicker.CharacterInstance?.RemoveCharactersFromLists(this);
        Object.Destroy();
    }

    private void EditName() =>
        DisplayNameEditor.Ask(enterNamePanel, diyObjectType, objectName, CharacterId, DisplayName, newName => DisplayName = newName);
}
