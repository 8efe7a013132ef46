using Engine.Drawing;

namespace Engine.Tests.Drawing;

/// <summary>A temporary content folder with the given drawings.</summary>
internal sealed class ArtFolder : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("art");
    private readonly PicturePack pack;

    public ArtFolder(params (string Name, string Svg)[] drawings)
    {
        var art = folder.CreateSubdirectory("art").FullName;
        foreach (var (name, svg) in drawings) File.WriteAllText(Path.Combine(art, name + ".svg"), svg);
        pack = PicturePack.Open(folder.FullName);
    }

    /// <summary>Returns a drawing of the given size in picture units.</summary>
    public static string MakeSvg(int width, int height, string shapes) =>
        $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}">{shapes}</svg>""";

    public Picture Picture(string name) => Engine.Drawing.Picture.FromPack(pack, name);

    public void Dispose() => folder.Delete(true);
}
