using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Trellum.UI;
using Overlay = Trellum.UI.Overlay;

namespace Game.UserScenes;

/// <summary>Shows how much of a download has arrived, and lets the player give it up.</summary>
public sealed class AddressableDownloadOverlay : Component, IDialog
{
    private const string Gap = "{x}";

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

    /// <summary>Shows it before anything is on its way.</summary>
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
        downloadOp?.Cancel();
        Dismiss();
    }

    void IDialog.Close() => Cancel();

    private void ShowProgress(float share) => progressText.Reset().Replace(Gap, (int)(share * 100));
}
