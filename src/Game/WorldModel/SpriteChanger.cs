using Engine.Drawing;
using Engine.Objects;
using Game.App;

namespace Game.WorldModel;

/// <summary>Shows one of up to ten pictures, chosen by an interaction or at random.</summary>
public sealed class SpriteChanger : Component
{
    [Setup] private Picture? sprite01;
    [Setup] private Picture? sprite02;
    [Setup] private Picture? sprite03;
    [Setup] private Picture? sprite04;
    [Setup] private Picture? sprite05;
    [Setup] private Picture? sprite06;
    [Setup] private Picture? sprite07;
    [Setup] private Picture? sprite08;
    [Setup] private Picture? sprite09;
    [Setup] private Picture? sprite10;

    private readonly List<Picture> spritesList = [];
    private readonly Queue<Picture> randomSpritesQueue = [];
    private Sprite? spriteRenderer;
    private Picture? originalSprite;

    /// <summary>Raised when one of the ten pictures, or the original one, is shown. Random pictures don't raise it.</summary>
    public event Action<Picture?>? OnSpriteChanged;

    protected override void OnCreated()
    {
        spriteRenderer = Get<Sprite>();
        originalSprite = spriteRenderer?.Picture;
        Picture?[] slots = [sprite01, sprite02, sprite03, sprite04, sprite05, sprite06, sprite07, sprite08, sprite09, sprite10];
        spritesList.AddRange(slots.OfType<Picture>());
        ShuffleSprites();
    }

    [Operation] public void SetSprite01() => Change(sprite01);

    [Operation] public void SetSprite02() => Change(sprite02);

    [Operation] public void SetSprite03() => Change(sprite03);

    [Operation] public void SetSprite04() => Change(sprite04);

    [Operation] public void SetSprite05() => Change(sprite05);

    [Operation] public void SetSprite06() => Change(sprite06);

    [Operation] public void SetSprite07() => Change(sprite07);

    [Operation] public void SetSprite08() => Change(sprite08);

    [Operation] public void SetSprite09() => Change(sprite09);

    [Operation] public void SetSprite10() => Change(sprite10);

    /// <summary>Shows the original picture again.</summary>
    [Operation] public void ResetSprite() => Change(originalSprite);

    [Operation]
    public void SetSprite(Picture? picture) => spriteRenderer?.Picture = picture;

    /// <summary>Shows a random picture. None is repeated before all have been shown.</summary>
    [Operation]
    public void SetRandomImage()
    {
        if (randomSpritesQueue.Count == 0) ShuffleSprites();
        if (randomSpritesQueue.TryDequeue(out var next)) SetSprite(next);
    }

    [Operation] public void ResetImage() => SetSprite(null);

    private void Change(Picture? picture)
    {
        SetSprite(picture);
        OnSpriteChanged.Raise(picture);
    }

    private void ShuffleSprites()
    {
        spritesList.Shuffle();
        foreach (var sprite in spritesList) randomSpritesQueue.Enqueue(sprite);
    }
}
