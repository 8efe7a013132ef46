using Engine.Objects;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>Saves pictures in a folder.</summary>
internal sealed class PictureSaver(string folder) : IPictureSaver
{
    private readonly Lock gate = new();

    public Load<string> Save(string name, byte[] png) => Loads.Start(() =>
    {
        lock (gate) // two pictures may have the same name
        {
            var path = FreePath(name);
            Directory.CreateDirectory(folder);
            SafeFile.Write(path, png); // otherwise a full disk could leave a part of the picture
            return path;
        }
    });

    private string FreePath(string name)
    {
        var baseName = string.Concat(name.Split(Path.GetInvalidFileNameChars())).Trim('.', ' ');
        if (baseName.Length == 0) baseName = "Picture";
        var path = Path.Combine(folder, $"{baseName}.png");
        for (var number = 2; File.Exists(path); number++) path = Path.Combine(folder, $"{baseName} {number}.png");
        return path;
    }
}
