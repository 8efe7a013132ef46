using Engine.Objects;

namespace Engine.Platform;

/// <summary>Puts pictures into a folder of the player's.</summary>
internal sealed class PictureSaver(string folder) : IPictureSaver
{
    public Load<string> Save(string name, byte[] png) => Loads.Start(() =>
    {
        Directory.CreateDirectory(folder);
        var plain = string.Concat(name.Split(Path.GetInvalidFileNameChars())).Trim('.', ' ');
        if (plain.Length == 0) plain = "Picture";
        for (var number = 1; ; number++)
        {
            var path = Path.Combine(folder, number == 1 ? $"{plain}.png" : $"{plain} {number}.png");
            if (File.Exists(path)) continue;
            using var file = new FileStream(path, FileMode.CreateNew);
            file.Write(png);
            return path;
        }
    });
}
