namespace Engine.Drawing;

/// <summary>The textures that there are of one picture, and the one on its way.</summary>
internal sealed class TextureSet
{
    private readonly List<Texture> textures = [];

    /// <summary>Who counts their memory.</summary>
    public TextureCache? Owner { get; set; }

    public Task<Texture?>? Work { get; set; }

    public bool IsEmpty => textures.Count == 0;

    /// <summary>The one that suits the wish, if any does.</summary>
    public Texture? Suiting(float wish)
    {
        foreach (var texture in textures)
            if (texture.Suits(wish)) return texture;
        return null;
    }

    /// <summary>The one that comes closest to the wish, if there are any.</summary>
    public Texture? Nearest(float wish)
    {
        Texture? nearest = null;
        foreach (var texture in textures)
            if (nearest is null || Distance(texture, wish) < Distance(nearest, wish)) nearest = texture;
        return nearest;
    }

    public void Add(Texture texture)
    {
        textures.Add(texture);
        Owner!.Bytes += texture.Bytes;
    }

    /// <summary>Gives up what was not drawn since that frame.</summary>
    public void DropOlderThan(long frame)
    {
        for (var i = textures.Count - 1; i >= 0; i--)
        {
            if (textures[i].LastFrame >= frame) continue;
            Owner!.Bytes -= textures[i].Bytes;
            textures[i].Image.Dispose();
            textures.RemoveAt(i);
        }
    }

    /// <summary>Gives up everything: the picture changed, or is gone.</summary>
    public void Clear()
    {
        DropOlderThan(long.MaxValue);
        Work = null;
    }

    private static float Distance(Texture texture, float wish) => MathF.Abs(MathF.Log(texture.Density / wish));
}
