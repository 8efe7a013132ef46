using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Scales the object while the screen's aspect ratio meets a condition.</summary>
public sealed class AspectRatioScaler : AspectRatioAdjustment
{
    [Setup] private float scaleFactor = 1;

    protected override void Apply() => Object.LocalScale *= scaleFactor;

    protected override void Undo() => Object.LocalScale /= scaleFactor;
}
