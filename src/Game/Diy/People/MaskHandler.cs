using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Shows one of several masks over a picture from the album. Each mask is for one kind of item.</summary>
public sealed class MaskHandler : Component
{
    [Setup] private Color hexHightLightColor = Color.White;
    [Setup] private List<MaskData> maskDataList = [];

    private readonly Dictionary<Masks, SceneObject> maskDataMap = [];
    private bool isVisible;
    private bool isImageSelected;
    private Image? maskImage; // of the current mask

    public enum Masks { Character = 0, Holdable = 1, Draggable = 2, Edible = 3 }

    /// <summary>Hides all masks.</summary>
    [Operation]
    public void Initialize()
    {
        if (isImageSelected) ToggleMaskAsSelected();
        isVisible = true;
        maskImage = null;
        foreach (var data in maskDataList)
        {
            maskDataMap.TryAdd(data.mask, data.maskGameObject);
            data.maskGameObject.Active = false;
        }
    }

    /// <summary>Shows the mask for a kind of item. If there is none, nothing changes.</summary>
    [Operation]
    public void SetMask(Masks mask)
    {
        if (!maskDataMap.TryGetValue(mask, out var maskObject)) return;
        maskImage?.Object.Active = false;
        maskObject.Active = true;
        maskImage = maskObject.FindBelow<Image>(inactiveToo: true);
        maskImage?.Object.Active = true;
    }

    /// <summary>Hides the current mask, or shows it again.</summary>
    [Operation]
    public void ToggleMask()
    {
        isVisible = !isVisible;
        maskImage?.Object.Active = isVisible;
    }

    /// <summary>Highlights the current mask, or removes the highlight.</summary>
    [Operation]
    public void ToggleMaskAsSelected()
    {
        isImageSelected = !isImageSelected;
        maskImage?.Tint = isImageSelected ? hexHightLightColor : Color.White;
    }

    /// <summary>A kind of item and its mask.</summary>
    public sealed class MaskData
    {
        [Setup] public Masks mask { get; private set; }
        [Setup] public SceneObject maskGameObject { get; private set; } = null!;
    }
}
