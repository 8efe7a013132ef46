using Engine.Drawing;
using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>A card with a recipe. Its view shows what goes in, and what comes of it.</summary>
public sealed class RecipeHint : Component
{
    [Setup] private Picture[] ingredientSprites = [];
    [Setup] private Picture productSprite = null!;

    protected override void OnStarted() => Get<FullScreenTrigger>()?.SpawnedInteraction?.Get<FullScreenHintController>()?.Init(ingredientSprites, productSprite);
}
