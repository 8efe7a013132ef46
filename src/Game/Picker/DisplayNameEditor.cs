using Game.App.Screens;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

/// <summary>Changes the display name of an own item or character. Save files and the gallery keep using the original name.</summary>
internal static class DisplayNameEditor
{
    /// <param name="name">The full name: the original name, "#" and the device id.</param>
    /// <param name="galleryKey">The name in the gallery's records.</param>
    /// <param name="displayName">The present display name, which may be entered again.</param>
    /// <param name="onRenamed">Called with the new display name.</param>
    public static void Ask(
        EnterNamePanel? panel, DiyObjectType type, string name, string galleryKey, string displayName, Action<string> onRenamed)
    {
        IEnumerable<string>? taken = DIYObjectLibrary.Instance?.GetTakenNamesFor(type);
        panel?.Show(Rename, taken?.Where(other => other != displayName) ?? [], displayName);

        void Rename(string enteredName)
        {
            if (enteredName == displayName) return;
            DIYEditorList.SaveDisplayName(type, name, enteredName);
            UploadedObjectLibrary.SetInGameID(galleryKey, enteredName, isScene: false);
            onRenamed(enteredName);
        }
    }
}
