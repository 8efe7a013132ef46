using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Lays one of several windows over a picture from the album: what lies in it becomes a thing of that kind.</summary>
public sealed class MaskHandler : Component
{
    [Setup] private Color hexHightLightColor = Color.White;
    [Setup] private List<MaskData> maskDataList = [];

    private readonly Dictionary<Masks, SceneObject> maskDataMap = [];
    private bool isVisible;
    private bool isImageSelected;
    private Image? maskImage; // of the current window

    public enum Masks { Character = 0, Holdable = 1, Draggable = 2, Edible = 3 }

    /// <summary>Begins anew, without a window.</summary>
    [Operation]
    public void Initialize()
    {
        if (isImageSelected) ToggleMaskAsSelected();
        (isVisible, maskImage) = (true, null);
        foreach (var its in maskDataList)
        {
            maskDataMap.TryAdd(its.mask, its.maskGameObject);
            its.maskGameObject.Active = false;
        }
    }

    /// <summary>A kind without a window changes nothing.</summary>
    [Operation]
    public void SetMask(Masks mask)
    {
        if (!maskDataMap.TryGetValue(mask, out var window)) return;
        maskImage?.Object.Active = false;
        window.Active = true;
        maskImage = window.FindBelow<Image>(inactiveToo: true);
        maskImage?.Object.Active = true;
    }

    /// <summary>Hides the window, or shows it again.</summary>
    [Operation]
    public void ToggleMask()
    {
        isVisible = !isVisible;
        maskImage?.Object.Active = isVisible;
    }

    /// <summary>Colours the window, or takes the colour away.</summary>
    [Operation]
    public void ToggleMaskAsSelected()
    {
        isImageSelected = !isImageSelected;
        maskImage?.Tint = isImageSelected ? hexHightLightColor : Color.White;
    }

    /// <summary>A kind, and its window.</summary>
    public sealed class MaskData
    {
        [Setup] public Masks mask { get; private set; }
        [Setup] public SceneObject maskGameObject { get; private set; } = null!;
    }
}
