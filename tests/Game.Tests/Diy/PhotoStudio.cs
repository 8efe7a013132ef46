using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Guided;
using Game.Tests.Behaviours;

namespace Game.Tests.Diy;

/// <summary>Provides photos, and photographs people who stand exactly in the outline of their size.</summary>
internal static class PhotoStudio
{
    /// <summary>Waits until a place can be played in, and marks the tutorials about taking photos as completed.</summary>
    public static void Enter(Playroom room)
    {
        room.WaitForRoom();
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.CameraIntroductionNew);
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.PickImageIntroduction);
    }

    /// <summary>Shows photos to the open game, through its webcam ("Camera") or in the album ("Pictures").</summary>
    public static void Show(string device, params string[] photos) => ShowIn(DataFolder.Path, device, photos);

    /// <summary>Shows photos to a game that will be started with this data folder.</summary>
    public static void ShowIn(string data, string device, params string[] photos)
    {
        var folder = Directory.CreateDirectory(Path.Combine(data, "Devices", device)).FullName;
        foreach (var photo in photos) File.Copy(Path.Combine(Playroom.GetPath("photos"), photo), Path.Combine(folder, photo));
    }

    /// <summary>Makes a character from a photo and returns it while it still falls into the room.</summary>
    /// <param name="outline">The outline that the player has chosen, if it isn't that of the person's size.</param>
    public static SceneObject Photograph(V3B.Preset size, string name = "", V3B.Preset? outline = null)
    {
        var photo = CutOut(GetPhoto(size));
        SceneObject? result = null;
        void Record(SceneObject character) => result = character;
        V3B.OnCharacterSpawnedEvent += Record;
        var maker = Scenes.First<V3B>()!;
        maker.SwitchPreset(outline ?? size);
        maker.OnNameEntered(name);
        maker.Build(photo.ToPicture());
        V3B.OnCharacterSpawnedEvent -= Record;
        return result!;
    }

    public static string GetPhoto(V3B.Preset size) => size switch
    {
        V3B.Preset.Toy => "teddy.png",
        V3B.Preset.MediumUpright or V3B.Preset.BigUpright => "arms-down.png",
        _ => $"person-{size.ToString().ToLowerInvariant()}.png",
    };

    public static PixelBuffer Read(string photo) => new(
        Picture.FromFile(File.ReadAllBytes(Path.Combine(Playroom.GetPath("photos"), photo)))!);

    /// <summary>Returns the middle square of a photo without its backdrop.</summary>
    public static PixelBuffer CutOut(string photo)
    {
        var sheet = Read(photo);
        sheet.Crop((sheet.Width - sheet.Height) / 2, 0, sheet.Height, sheet.Height);
        ImageProcessor.RemoveBG(sheet, 0.25f);
        return sheet;
    }
}
