using Engine.Objects;
using Game.App.Screens;
using Game.App.Touch;

namespace Game.Picker;

// Opening and closing. The place behind goes on, so that characters and items can be dragged into it.
public sealed partial class ObjectPicker
{
    /// <summary>Raised whenever the catalogue has been closed.</summary>
    public event Action? OnObjectPickerDismissedEvent;

    public bool IsOpen => tabOverlay.IsOverlayActive;

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    [Operation]
    public void Show()
    {
        canvas.Enabled = true;
        Get<ObjectPickerRedesigned>()?.OnShow();
        ShowCurrentSection();
        if (IsForCharacters) OnCharacterPickerOpen();
    }

    /// <summary>Shows the section that was open last, or the first one if that is hidden now.</summary>
    public void ShowCurrentSection()
    {
        var last = tabOverlay.SectionName;
        ForcedShowSection(
            HasTab(last) ? last : tabOverlay.Sections.Select(static section => section.Object.Name).FirstOrDefault(HasTab) ?? last);

        bool HasTab(string section) => tabOverlay.GetTabButton(section) is { Object.Active: true };
    }

    [Operation]
    public void ForcedShowSection(string section) => tabOverlay.ShowSection(section);

    [Operation]
    public void Hide()
    {
        if (tabOverlay.IsOverlayActive) tabOverlay.Dismiss();
    }

    /// <param name="enableInputs">Whether the place can be touched from now on.</param>
    public void Dismiss(bool enableInputs)
    {
        Hide();
        InputHandler.Instance?.EnableInputs = enableInputs;
    }

    /// <summary>Closes the catalogue at once, as the place in which it was opened may be gone already.</summary>
    public void Disable()
    {
        Hide();
        canvas.Enabled = false;
    }

    void IDialog.Close()
    {
        if (isHangerButtonPressed) SimulateCharEditReturnPressed();
        else OnBackButtonPressed();
    }

    private void OnObjectPickerDismissed()
    {
        SimulateCharEditReturnPressed();
        Get<ObjectPickerRedesigned>()?.OnDismiss();
        OnObjectPickerDismissedEvent.Raise();
        canvas.Enabled = false;
    }

    /// <summary>Makes room for the gallery. The filter is reset, because it could hide characters that are downloaded there.</summary>
    private void OnOnlineGalleryOpened()
    {
        Get<ObjectPickerRedesigned>()?.SlideOut();
        if (characterFilter is { isFilterButtonPressed: true }) ResetFilterButtonsImage();
    }

    private void OnOnlineGalleryClosed()
    {
        if (IsOpen) Get<ObjectPickerRedesigned>()?.SlideIn();
    }

    /// <summary>Closes the catalogue, if it is still open from the previous place, and updates which characters are in a place.</summary>
    private void OnSceneLoaded()
    {
        Disable();
        ShowAllWhetherSpawned();
    }
}
