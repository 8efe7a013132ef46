using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>One of the looks that a new scene can start with. While selected, it shows buttons to randomise and reset the look.</summary>
public sealed class BGRandomiserButton : Component
{
    [Setup] private LookSample wallImage = null!;
    [Setup] private LookSample floorImage = null!;
    [Setup] private Button resetButton = null!;
    [Setup] private Button randomizeButton = null!;
    [Setup] private Image highlight = null!;
    [Setup] private Picture chosen = null!;
    [Setup] private Picture unchosen = null!;
    [Setup] private Label buttonText = null!;
    [Setup] private Color highlightColor = Color.Black;
    [Setup] private Color originalTextColor = Color.Black;

    private Action? OnSelected;
    private Action<string>? selectCurrent;
    private bool isSelected;

    /// <summary>The name of this option, such as "Indoor".</summary>
    [Setup] public string section { get; private set; } = "";

    /// <param name="OnSelectRandomWallpapers">Called when the player asks for a random look.</param>
    /// <param name="OnResetWallpapers">Called when the player asks for the original look.</param>
    /// <param name="OnSelected">Called just before this option is selected, to deselect the others.</param>
    /// <param name="selectCurrent">Called with the name of this option when it is selected.</param>
    public void Initialize(Action OnSelectRandomWallpapers, Action OnResetWallpapers, Action OnSelected, Action<string> selectCurrent)
    {
        randomizeButton.OnClick += OnSelectRandomWallpapers;
        resetButton.OnClick += OnResetWallpapers;
        this.OnSelected = OnSelected;
        this.selectCurrent = selectCurrent;
        ResetSelectedVisuals();
    }

    [Operation]
    public void EnableRandomizerButtons()
    {
        if (isSelected) return;
        OnSelected.Raise();
        selectCurrent.Raise(section);
        EnableRandomizerButtonVisualsOnly();
    }

    public void EnableRandomizerButtonVisualsOnly() => ShowAs(isChosen: true);

    public void ResetSelectedVisuals() => ShowAs(isChosen: false);

    public void SetImage(Picture? wall, Color wallColor, Picture? floor, Color floorColor)
    {
        wallImage.Show(wall, wallColor);
        floorImage.Show(floor, floorColor);
    }

    public void ChangeTextForColored(string text) => buttonText.Text = text;

    private void ShowAs(bool isChosen)
    {
        isSelected = isChosen;
        resetButton.Object.Active = isChosen;
        randomizeButton.Object.Active = isChosen;
        highlight.Picture = isChosen ? chosen : unchosen;
        buttonText.Color = isChosen ? highlightColor : originalTextColor;
    }
}
