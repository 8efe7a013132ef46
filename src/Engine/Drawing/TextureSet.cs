namespace Engine.Drawing;

/// <summary>The textures of one picture in different sizes, and the one that is being drawn.</summary>
internal sealed class TextureSet
{
    private readonly List<Texture> textures = [];

    /// <summary>The cache that counts their memory.</summary>
    public TextureCache? Owner { get; set; }

    public Task<Texture?>? PendingTexture { get; set; }

    public bool IsEmpty => textures.Count == 0;

    /// <summary>Returns a texture that is suitable for a density, or null.</summary>
    public Texture? FindSuitable(float neededDensity)
    {
        foreach (var texture in textures)
            if (texture.IsSuitableFor(neededDensity)) return texture;
        return null;
    }

    /// <summary>Returns the texture whose density is closest, or null if there are none.</summary>
    public Texture? FindNearest(float neededDensity)
    {
        Texture? nearest = null;
        foreach (var texture in textures)
            if (nearest is null || Distance(texture, neededDensity) < Distance(nearest, neededDensity)) nearest = texture;
        return nearest;
    }

    public void Add(Texture texture)
    {
        textures.Add(texture);
        Owner!.Bytes += texture.Bytes;
    }

    /// <summary>Removes the textures that weren't drawn since a frame.</summary>
    public void RemoveOlderThan(long frame)
    {
        for (var i = textures.Count - 1; i >= 0; i--)
        {
            if (textures[i].LastFrame >= frame) continue;
            Owner!.Bytes -= textures[i].Bytes;
            textures[i].Image.Dispose();
            textures.RemoveAt(i);
        }
    }

    /// <summary>Removes all textures, because the picture has changed or was destroyed.</summary>
    public void Clear()
    {
        RemoveOlderThan(long.MaxValue);
        PendingTexture = null;
    }

    private static float Distance(Texture texture, float neededDensity) => MathF.Abs(MathF.Log(texture.Density / neededDensity));
}
