using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;
using Game.Characters.Wardrobe;

namespace Game.Characters;

/// <summary>
/// Applies a skin to an object: each sprite shows the skin's picture that has the same name as the sprite's original one.
/// A doll puts on the skin's clothes instead.
/// </summary>
public sealed class Reskinner : Component
{
    [Setup] private Sprite[] spriteRenderers = [];
    [Setup] private bool useChildSpriteRenderers;
    [Setup] private bool disableForMissingSprites = true;
    [Setup] private CharacterCustomizationData.CustomizationType layer; // the layer of a doll's clothes that is changed; None for objects

    private List<(Sprite Renderer, string Name)>? baseSprites;

    /// <summary>The skin that was applied last; null for none.</summary>
    public Skin? CurrentSkin { get; private set; }

    private Doll? Doll => layer == CharacterCustomizationData.CustomizationType.None ? null : FindAbove<Doll>();

    protected override void OnCreated() => Initialize();

    public void Initialize()
    {
        if (baseSprites is not null) return;
        if (useChildSpriteRenderers) spriteRenderers = [.. Object.AllBelow<Sprite>()];
        baseSprites = [.. from renderer in spriteRenderers where renderer.Picture is not null select (renderer, renderer.Picture!.Name)];
    }

    [Operation]
    public void Skin(Skin skin)
    {
        Initialize();
        skin.Initialize(null);
        CurrentSkin = skin;
        Doll?.Dress((int)layer, skin.Wear);
        foreach (var (renderer, name) in baseSprites!)
        {
            if (renderer.IsDestroyed) continue;
            if (skin[name] is { } sprite) renderer.Picture = sprite;
            else if (!disableForMissingSprites) continue;
            renderer.Enabled = skin[name] is not null;
        }
    }

    /// <summary>Takes this layer of clothes off a doll. The layers below become visible.</summary>
    public void TakeOff()
    {
        CurrentSkin = null;
        Doll?.Dress((int)layer, null);
    }
}
