using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Characters.Wardrobe;

/// <summary>The section of outfits. Arrows scroll to new ones in rows that aren't visible.</summary>
public sealed class OutfitTabSection : TabSection
{
    [Setup] private SceneObject prevOutfitScrollArrow = null!;
    [Setup] private SceneObject nextOutfitScrollArrow = null!;
    [Setup] private ScrollView sectionScrollParent = null!;

    private readonly List<OutfitSelectButton> newOutfitButtons = []; // from top to bottom
    private OutfitSelectButton? prevNewOutfitButton; // the last one above the visible rows
    private OutfitSelectButton? nextNewOutfitButton; // the first one below them

    protected override void OnCreated() => sectionScrollParent.Changed += ScrollRectUpdate;

    protected override void OnDestroyed()
    {
        sectionScrollParent.Changed -= ScrollRectUpdate;
        foreach (var button in newOutfitButtons) button.OnSeenEvent -= OnOutfitButtonSeen;
    }

    public override void Show()
    {
        base.Show();
        UpdateNewOutfitScrollRows();
    }

    /// <summary>Includes a new outfit in those to which the arrows scroll, until the player has seen it.</summary>
    public void AddNewUnlockedButton(OutfitSelectButton newUnlockedButton)
    {
        if (!newOutfitButtons.Contains(newUnlockedButton))
        {
            newOutfitButtons.Add(newUnlockedButton);
            newOutfitButtons.Sort(static (one, other) => one.Object.SiblingIndex - other.Object.SiblingIndex);
            newUnlockedButton.OnSeenEvent += OnOutfitButtonSeen;
        }
        UpdateNewOutfitScrollRows();
    }

    [Operation]
    public void ScrollToPrevNewOutfitRow() => ScrollToOutfitButtonRow(prevNewOutfitButton);

    [Operation]
    public void ScrollToNextNewOutfitRow() => ScrollToOutfitButtonRow(nextNewOutfitButton);

    /// <summary>Scrolls to the first row.</summary>
    public void ResetScrollPosition() => sectionScrollParent.NormalizedPosition = Vector2.One;

    private void ScrollRectUpdate(Vector2 position) => UpdateNewOutfitScrollRows();

    private void UpdateNewOutfitScrollRows()
    {
        var visibleArea = GetArea(sectionScrollParent.Object);
        prevNewOutfitButton = newOutfitButtons.FindLast(
            button => button.IsActiveAndEnabled && GetArea(button.Object).Center.Y > visibleArea.Max.Y);
        nextNewOutfitButton = newOutfitButtons.Find(
            button => button.IsActiveAndEnabled && GetArea(button.Object).Center.Y < visibleArea.Min.Y);
        prevOutfitScrollArrow.Active = prevNewOutfitButton is not null;
        nextOutfitScrollArrow.Active = nextNewOutfitButton is not null;
    }

    private void OnOutfitButtonSeen(OutfitSelectButton button)
    {
        button.OnSeenEvent -= OnOutfitButtonSeen;
        newOutfitButtons.Remove(button);
        CharacterCustomizationMenu.Instance?.OnNewUnlockedOutfitSeen(button);
        UpdateNewOutfitScrollRows();
    }

    /// <summary>Scrolls to the row of a button, with the previous row above it.</summary>
    private void ScrollToOutfitButtonRow(OutfitSelectButton? button)
    {
        if (button is null || SectionItemsParent.Get<Grid>() is not { } grid) return;
        var outfitButtonHeight = grid.Cell.Y + grid.Spacing.Y;
        Frame.Of(sectionScrollParent.Content).Position = new Vector2(0, -Frame.Of(button.Object).Position.Y - outfitButtonHeight);
        sectionScrollParent.NormalizedPosition = sectionScrollParent.NormalizedPosition; // moves it back if it is beyond the last row
        UpdateNewOutfitScrollRows();
    }

    private static Bounds GetArea(SceneObject part) => Bounds.Around(Frame.Of(part).Area, part.ToWorld);
}
