using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;
using Game.Characters.Wardrobe;

namespace Game.Characters;

/// <summary>
/// Gives an object another look: each sprite gets the skin's picture that has the same name as its original one.
/// Dolls put on the skin's clothes instead.
/// </summary>
public sealed class Reskinner : Component
{
    [Setup] private Sprite[] spriteRenderers = [];
    [Setup] private bool useChildSpriteRenderers;
    [Setup] private bool disableForMissingSprites = true;
    [Setup] private CharacterCustomizationData.CustomizationType layer; // layer of the doll's clothes that it changes; None for objects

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

    /// <summary>Takes this layer of clothes off a doll. What it wears below becomes visible.</summary>
    public void TakeOff()
    {
        CurrentSkin = null;
        Doll?.Dress((int)layer, null);
    }
}
