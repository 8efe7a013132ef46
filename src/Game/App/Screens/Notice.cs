using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;

namespace Game.App.Screens;

/// <summary>Shows a message to the grown-ups as soon as no other screen is open, even in a later scene.</summary>
public sealed class Notice : Component
{
    private const string Template = "Notice";
    private const string CannotSaveMessage =
        "The game can't save: the disk is full, or locked.\nPlease make some room. The game will try again.";
    private const string FolderLostMessage =
        "The drive with everything that was made is missing.\nPlease connect it, and start the game again. Until then nothing is saved.";
    private const string DamagedFileMessage = "Something that was saved is damaged and has to start again.\nThe old file is kept as {0}.";

    [Setup] private ConfirmOverlay dialog = null!;

    private string message = "";
    private bool isShown;

    /// <summary>
    /// Shows a notice whenever files can't be written or read. The events may come from any thread, so they are handled in the next frame.
    /// </summary>
    public static void ReportFileErrors()
    {
        DataFile.WriteFailed += static () => Loads.RunNextFrame(static () => ShowMessage(CannotSaveMessage));
        DataFile.FolderLost += static () => Loads.RunNextFrame(static () => ShowMessage(FolderLostMessage));
        DataFile.DamagedFileRenamed += static name => Loads.RunNextFrame(() => ShowMessage(string.Format(DamagedFileMessage, name)));
    }

    public static void ShowMessage(string message)
    {
        if (!Assets.Exists<SceneObject>(Template)) return;
        Assets.Instantiate(Template).Then(copy =>
        {
            if (copy?.Get<Notice>() is { } notice) notice.message = message;
        });
    }

    protected override void OnCreated() => Object.KeepAcrossScenes();

    protected override void OnFrame()
    {
        if (isShown || Scenes.IsChanging || LoadingScreen.IsAnyShown || Foreground.IsTaken) return;
        isShown = true;
        Foreground.Take(this);
        dialog.Show(callback: static () => { }, message: message, onDismissCallback: Object.Destroy);
    }
}
