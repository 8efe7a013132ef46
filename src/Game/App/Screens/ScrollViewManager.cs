using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Lets content scroll a list back to its beginning.</summary>
public sealed class ScrollViewManager : Component
{
    [Setup] private ScrollView scrollRect = null!;

    [Operation]
    public void ResetScrollView() => scrollRect.NormalizedPosition = Vector2.UnitY;
}
