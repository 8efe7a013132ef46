using Engine.Objects;
using Game.App.Screens;
using Game.App.Touch;

namespace Game.Picker;

// Opening and closing. The place behind goes on, so that people and things can be pulled into it.
public sealed partial class ObjectPicker
{
    /// <summary>It was closed, in whatever way.</summary>
    public event Action? OnObjectPickerDismissedEvent;

    public bool IsOpen => tabOverlay.IsOverlayActive;

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    [Operation]
    public void Show()
    {
        canvas.Enabled = true;
        Get<ObjectPickerRedesigned>()?.OnShow();
        ShowCurrentSection();
        if (IsForPeople) OnCharacterPickerOpen();
    }

    /// <summary>The page that was open last, if there still is anything on it.</summary>
    public void ShowCurrentSection()
    {
        var last = tabOverlay.SectionName;
        ForcedShowSection(HasTab(last) ? last : tabOverlay.Sections.Select(static section => section.Object.Name).FirstOrDefault(HasTab) ?? last);

        bool HasTab(string section) => tabOverlay.GetTabButton(section) is { Object.Active: true };
    }

    [Operation]
    public void ForcedShowSection(string section) => tabOverlay.ShowSection(section);

    [Operation]
    public void Hide()
    {
        if (tabOverlay.IsOverlayActive) tabOverlay.Dismiss();
    }

    /// <param name="enableInputs">Whether the world can be touched from now on.</param>
    public void Dismiss(bool enableInputs)
    {
        Hide();
        InputHandler.Instance?.EnableInputs = enableInputs;
    }

    /// <summary>Closes it at once: the place that it was opened in may be gone already.</summary>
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

    /// <summary>The gallery lies over the place. What was found there may be of any kind.</summary>
    private void OnOnlineGalleryOpened()
    {
        Get<ObjectPickerRedesigned>()?.SlideOut();
        if (characterFilter is { isFilterButtonPressed: true }) ResetFilterButtonsImage();
    }

    private void OnOnlineGalleryClosed()
    {
        if (IsOpen) Get<ObjectPickerRedesigned>()?.SlideIn();
    }

    /// <summary>It may still be open from the place that was left, and who is where may have changed behind the curtain.</summary>
    private void OnSceneLoaded()
    {
        Disable();
        ShowWhoIsOut();
    }
}
