using Engine.Interface;
using Engine.Objects;
using Game.GalleryClient;

namespace Game.Picker.People;

/// <summary>The buttons for everything that players can do with the enlarged character.</summary>
internal sealed class DressingButtons(
    SceneObject? dressButton, SceneObject? newClothesDot, SceneObject? editButton,
    SceneObject? furtherButtons, SceneObject? furtherButtonsWithoutGallery,
    Button? uploadButton, SceneObject? cameFromGallery, SceneObject? alreadyUploaded)
{
    /// <param name="canBeDressed">Whether the character wears the game's clothes. Those made from photos have an editor instead.</param>
    public void ShowFor(CharacterPickerButton cell, bool canBeDressed)
    {
        dressButton?.Active = canBeDressed;
        newClothesDot?.Active = cell.HasUnlockedOutfits;
        editButton?.Active = !canBeDressed;
        furtherButtons?.Active = cell.IsDiy && OnlineGalleryStateManager.IsOnlineGalleryActive;
        furtherButtonsWithoutGallery?.Active = cell.IsDiy && !OnlineGalleryStateManager.IsOnlineGalleryActive;
        UpdateUploadButton(cell);
    }

    public void Hide()
    {
        foreach (var button in (ReadOnlySpan<SceneObject?>)[dressButton, editButton, furtherButtons, furtherButtonsWithoutGallery])
            button?.Active = false;
    }

    /// <summary>Shows whether the character can be uploaded to the gallery, came from there or is there already.</summary>
    public void UpdateUploadButton(CharacterPickerButton cell)
    {
        var canBeUploaded = !cell.ShouldDisableUploadButton();
        uploadButton?.Interactable = canBeUploaded;
        uploadButton?.Object.Active = canBeUploaded;
        cameFromGallery?.Active = cell.IsFromGallery;
        alreadyUploaded?.Active = !canBeUploaded && !cell.IsFromGallery;
    }
}
