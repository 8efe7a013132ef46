/*
 * Each change of the scroll view's position leads to a check of its vertical value, which is high
 * near the top and low near the bottom. When it is low, copies of a template button are added
 * under a parent object.
 */
using System.Numerics;
using Engine;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Adds buttons when a list is scrolled close to its end.</summary>
public sealed class ScrollHandler : Component
{
    private const float NearTop = 0.85f;
    private const float NearBottom = 0.35f;
    private const int ButtonsToAdd = 3;

    [Setup] private SceneObject buttonParent = null!;
    [Setup] private SceneObject button = null!;
    [Setup] private ScrollView scrollRect = null!;

    protected override void OnCreated() => scrollRect.Changed += OnScrolled;

    protected override void OnDestroyed() => scrollRect.Changed -= OnScrolled;

    [Operation]
    public void CheckWhereScrollIs()
    {
        var height = scrollRect.NormalizedPosition.Y;
        if (height >= NearTop) Log.Info("Its near the top");
        // At exactly 0.35 buttons are already added, while 0.36 ends the check here.
        if (height > NearBottom) return;
        Log.Info("Add more buttons");
        AddMoreButtons();
    }

    public void AddMoreButtons()
    {
        for (var i = 0; i < ButtonsToAdd; i++) button.Copy(buttonParent);
    }

    private void OnScrolled(Vector2 position) => CheckWhereScrollIs();
}
