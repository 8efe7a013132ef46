using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Makes the cells of a grid as large as the screen, so that each page fills it.</summary>
public sealed class GridSizeScaler : Component
{
    [Setup] private Canvas canvasScaler = null!;
    [Setup] private bool isFullScreenCell;
    [Setup] private Grid? gridLayoutGroup;

    // Repeated each time the grid is shown, because the window may have been resized.
    protected override void OnEnabled()
    {
        if (isFullScreenCell && (gridLayoutGroup ?? Get<Grid>()) is { } grid) grid.Cell = Frame.Of(canvasScaler.Object).Size;
    }
}
