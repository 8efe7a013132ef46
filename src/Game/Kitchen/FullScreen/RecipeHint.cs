using Engine.Drawing;
using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>A recipe card, whose full-screen view shows the ingredients and the dish.</summary>
public sealed class RecipeHint : Component
{
    [Setup] private Picture[] ingredientSprites = [];
    [Setup] private Picture productSprite = null!;

    protected override void OnStarted() =>
        Get<FullScreenTrigger>()?.SpawnedInteraction?.Get<FullScreenHintController>()?.Init(ingredientSprites, productSprite);
}
