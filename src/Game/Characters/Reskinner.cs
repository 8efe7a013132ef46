using Engine.Drawing;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Gives a thing another look. What it showed first tells which picture of the look belongs where.</summary>
public sealed class Reskinner : Component
{
    [Setup] private Sprite[] spriteRenderers = [];
    [Setup] private bool useChildSpriteRenderers;
    [Setup] private bool disableForMissingSprites = true;

    private List<(Sprite Renderer, string Name)>? baseSprites;

    /// <summary>The look it has now.</summary>
    public Skin? CurrentSkin { get; private set; }

    protected override void OnCreated() => Initialize();

    public void Initialize()
    {
        if (baseSprites is not null) return;
        if (useChildSpriteRenderers) spriteRenderers = [.. Object.AllBelow<Sprite>()];
        baseSprites = [.. from renderer in spriteRenderers where renderer.Picture is not null select (renderer, renderer.Picture!.Name)];
    }

    public void Skin(Skin skin)
    {
        Initialize();
        skin.Initialize(null);
        CurrentSkin = skin;
        foreach (var (renderer, name) in baseSprites!)
        {
            if (renderer.IsGone) continue;
            if (skin[name] is { } sprite) renderer.Picture = sprite;
            else if (!disableForMissingSprites) continue;
            renderer.Enabled = skin[name] is not null;
        }
    }
}
