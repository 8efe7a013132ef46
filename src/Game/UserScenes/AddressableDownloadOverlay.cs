/*
 * Puts the state of one running download on screen. Showing a download keeps a reference to it,
 * and each frame reads its progress from there until it is done. The cancel buttons and closing
 * the dialog both end in the same cancel, while a plain dismiss only hides the overlay and leaves
 * the download running.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Trellum.UI;
using Overlay = Trellum.UI.Overlay;

namespace Game.UserScenes;

/// <summary>Shows the progress of a download and lets the player cancel it.</summary>
public sealed class AddressableDownloadOverlay : Component, IDialog
{
    private const string ValuePlaceholder = "{x}";

    [Setup] private TextTemplate progressText = null!;
    [Setup] private List<Button> cancelButtons = [];

    private Overlay overlay = null!;
    private Download? downloadOp;

    protected override void OnCreated()
    {
        overlay = Get<Overlay>()!;
        foreach (var button in cancelButtons) button.OnClick += Cancel;
    }

    protected override void OnFrame()
    {
        if (downloadOp is { IsDone: false }) ShowProgress(downloadOp.Progress);
    }

    public void Show(Download download)
    {
        ShowProgress(download.Progress);
        downloadOp = download;
        overlay.Show();
    }

    /// <summary>Opens the overlay at 0 %, before a download has started.</summary>
    [Operation]
    public void Show()
    {
        ShowProgress(0);
        overlay.Show();
    }

    [Operation]
    public void Dismiss() => overlay.Dismiss();

    [Operation]
    public void Cancel()
    {
        // Null if the overlay was opened before any download was handed over; then it only closes.
        downloadOp?.Cancel();
        Dismiss();
    }

    void IDialog.Close() => Cancel();

    /// <summary>
    /// The cast cuts off decimals: 0.429 shows 42, and 100 appears only at a full 1.
    /// </summary>
    private void ShowProgress(float progress) => progressText.Reset().Replace(ValuePlaceholder, (int)(progress * 100));
}
