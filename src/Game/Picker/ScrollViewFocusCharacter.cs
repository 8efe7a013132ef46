/*
 * Looks up characters' cells through the catalogue and slides the scroll view until a given cell
 * is in view. ScrollCharacter turns an index into a normalized position from 0 to 1 and starts the
 * ScrollTo routine, which moves the view a little each frame. The running routine is kept in a
 * field, so that a new request replaces the slide in progress.
 */
using Engine.Interface;
using Engine.Objects;
using Game.Picker.People;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Finds the cells of characters in the catalogue, and scrolls to them.</summary>
public sealed class ScrollViewFocusCharacter : Component
{
    private const float Tolerance = 0.01f;

    [Setup] private SceneObject content = null!;
    [Setup] private float timeToScroll = 0.2f;

    private ScrollView scrollRect = null!;
    private HorizontalSlideView? horizontalSlideView;
    private Routine? slideCoroutine;

    protected override void OnCreated()
    {
        scrollRect = Get<ScrollView>()!;
        horizontalSlideView = Get<HorizontalSlideView>();
    }

    /// <param name="characterName">The full name, or the name without the device id.</param>
    public CharacterPickerButton? GetSilhouette(string characterName) =>
        Find(button => button.objectName == characterName) ?? Find(button => button.CharacterName == characterName);

    /// <param name="characterIndex">The index of the cell among all that are shown.</param>
    public void ScrollCharacter(float characterIndex)
    {
        horizontalSlideView?.StopSlideCoroutine();
        StopRoutine(slideCoroutine);
        // Hidden cells take no room in the row, so they don't count. With five active cells, the
        // last index is 4, and index 1 becomes 0.25. An index of -1 is clamped to 0, and a single
        // cell needs no scrolling.
        var lastIndex = content.Children.Count(static cell => cell.Active) - 1;
        if (lastIndex > 0 && IsActiveAndEnabled) slideCoroutine = StartRoutine(ScrollTo(Math.Clamp(characterIndex / lastIndex, 0, 1)));
    }

    private static CharacterPickerButton? Find(Func<CharacterPickerButton, bool> isTarget) =>
        ObjectPicker.CharacterInstance?.CharacterPickerButtons.FirstOrDefault(button => !button.IsDestroyed && isTarget(button));

    private IEnumerator<Wait> ScrollTo(float target)
    {
        // The speed is set once, so that near and far targets take about equally long: a distance
        // of 0.5 in 0.2 seconds gives 2.5 per second.
        var speed = MathF.Abs(scrollRect.NormalizedPosition.X - target) / timeToScroll;
        while (MathF.Abs(scrollRect.NormalizedPosition.X - target) > Tolerance)
        {
            MoveTo(Moves.Towards(scrollRect.NormalizedPosition.X, target, speed * Time.Delta));
            yield return Wait.Frame;
        }
        // Covers the rest that the tolerance leaves.
        MoveTo(target);
    }

    private void MoveTo(float x) => scrollRect.NormalizedPosition = scrollRect.NormalizedPosition with { X = x };
}
