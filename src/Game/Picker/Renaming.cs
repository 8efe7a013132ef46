using Game.App.Screens;
using Game.Post;
using Game.WorldModel.Made;

namespace Game.Picker;

/// <summary>Lets players call what they made by another name. Saves and the gallery go on knowing it by its first one.</summary>
internal static class Renaming
{
    /// <param name="name">Its own name, "#" and the maker's id.</param>
    /// <param name="galleryKey">What the gallery's records know it by.</param>
    /// <param name="shownName">What the player calls it now; that isn't taken.</param>
    /// <param name="onNamed">Shows the new one.</param>
    public static void Ask(EnterNamePanel? panel, DiyObjectType type, string name, string galleryKey, string shownName, Action<string> onNamed)
    {
        IEnumerable<string>? taken = DIYObjectLibrary.Instance?.GetTakenNamesFor(type);
        panel?.Show(Rename, taken?.Where(other => other != shownName) ?? [], shownName);

        void Rename(string enteredName)
        {
            if (enteredName == shownName) return;
            DIYEditorList.SaveDisplayName(type, name, enteredName);
            UploadedObjectLibrary.SetInGameID(galleryKey, enteredName, isScene: false);
            onNamed(enteredName);
        }
    }
}
