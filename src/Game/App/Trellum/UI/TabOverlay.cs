using Engine;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;

namespace Trellum.UI;

/// <summary>An overlay with several sections, each of which has a tab.</summary>
public class TabOverlay : Overlay
{
    [Setup] private TabButton? defaultTabButton;
    [Setup] private TabSection? defaultTabSection;
    [Setup] private SceneObject buttonsParent = null!;
    [Setup] private SceneObject sectionParent = null!;
    [Setup] private List<TabSectionData> sectionData = [];
    [Setup] private bool initializeOnLoad = true;

    private readonly OrderedDictionary<string, TabButton> nameToButtonsMap = [];
    private readonly List<TabSection> sections = [];
    private TabButton? currentlyActiveButton;
    private string defaultSectionName = "";

    /// <summary>Raised with the name of the section that is shown now.</summary>
    public event Action<string>? OnSectionChangedEvent;

    /// <summary>The name of the current section.</summary>
    public string SectionName => currentlyActiveButton?.SectionName ?? "";

    public IReadOnlyList<TabSection> Sections => sections;

    public IReadOnlyCollection<TabButton> TabButtons => nameToButtonsMap.Values;

    public SceneObject SectionParent => sectionParent;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (initializeOnLoad) Initialize();
    }

    protected override void OnDestroyed()
    {
        foreach (var section in sections) section.Deinitialize();
    }

    /// <summary>Creates the sections defined by content.</summary>
    public void Initialize()
    {
        foreach (var data in sectionData) Create(data);
    }

    public void Create(TabSectionData data) =>
        Create(
            data.sectionName, data.headerImage, data.tabButton,
            AspectRatioHandler.isIpadAspectRatio && data.ipadTabSection is { } ipadSection ? ipadSection : data.tabSection);

    /// <summary>Creates a section and its tab, unless there is one of this name already.</summary>
    public void Create(string name, Picture? picture, TabButton? buttonTemplate, TabSection? sectionTemplate)
    {
        if (nameToButtonsMap.ContainsKey(name)) return;
        if ((buttonTemplate ?? defaultTabButton) is not { } buttonModel || (sectionTemplate ?? defaultTabSection) is not { } sectionModel)
        {
            Log.Error($"{Path}: there is no template for the section {name}");
            return;
        }
        var button = buttonModel.Object.Copy(buttonsParent).Get<TabButton>()!;
        var section = sectionModel.Object.Copy(sectionParent).Get<TabSection>()!;
        section.Object.Name = name;
        section.Initialize(this);
        section.Hide();
        button.Draw(name, section, this, picture);
        nameToButtonsMap.Add(name, button);
        sections.Add(section);
        if (sections.Count > 1) return;
        button.OnSelected();
        section.Show();
        defaultSectionName = name;
    }

    public void AddItemToSection(TabSection section, SceneObject item) => section.AddItem(item);

    public void AddItemToSection(string sectionName, SceneObject item) => GetSection(sectionName)?.AddItem(item);

    /// <summary>Shows the overlay with its default section, or with the first one whose tab is visible.</summary>
    public override void Show()
    {
        base.Show();
        if (string.IsNullOrWhiteSpace(defaultSectionName)) defaultSectionName = sectionData.FirstOrDefault()?.sectionName ?? "";
        if (GetTabButton(defaultSectionName) is not { Object.IsActive: true } && FindOtherDefault() is { } other)
            defaultSectionName = other.SectionName;
        BringToFront(defaultSectionName, false);
    }

    /// <summary>Shows the overlay with a certain section.</summary>
    /// <param name="skipEvents">Whether to skip the overlay's interactions and <see cref="TabButton.OnSectionSwitchedEvent"/>.</param>
    [Operation]
    public virtual void ShowSection(string sectionName, bool skipEvents = false)
    {
        if (!BringToFront(sectionName, skipEvents)) return;
        if (skipEvents) base.ShowwithoutInvoke();
        else base.Show();
    }

    /// <summary>Makes a tab the current one. Returns false if it is already.</summary>
    public virtual bool SwitchSections(TabButton tabButton, bool skipEvents)
    {
        if (tabButton == currentlyActiveButton) return false;
        currentlyActiveButton?.Deselect();
        currentlyActiveButton = tabButton;
        if (!skipEvents) OnSectionChangedEvent.Raise(tabButton.SectionName);
        return true;
    }

    public TabSection? GetSection(string sectionName) => GetTabButton(sectionName)?.Section;

    public TabButton? GetTabButton(string sectionName) => nameToButtonsMap.GetValueOrDefault(sectionName);

    [Operation]
    public void HideSectionButton(string sectionName) => SetButtonVisible(sectionName, false);

    [Operation]
    public void ShowSectionButton(string sectionName) => SetButtonVisible(sectionName, true);

    /// <summary>Returns the first visible tab.</summary>
    public TabButton? GetFirstActiveTabButton() => nameToButtonsMap.Values.FirstOrDefault(static button => button.Object.IsActive);

    // If all tabs are hidden, the current section stays.
    private TabButton? FindOtherDefault() => GetFirstActiveTabButton() ?? currentlyActiveButton;

    private bool BringToFront(string sectionName, bool skipEvents)
    {
        if (GetTabButton(sectionName) is not { } button) return false;
        button.Section?.Show();
        if (skipEvents) button.OnSelectedWithoutSwitchedEvent();
        else button.OnSelected();
        return true;
    }

    private void SetButtonVisible(string sectionName, bool on) => GetTabButton(sectionName)?.Object.Active = on;

    /// <summary>A section as defined by content.</summary>
    public class TabSectionData
    {
        [Setup] public string sectionName { get; set; } = "";

        /// <summary>Shown on the tab.</summary>
        [Setup] public Picture? headerImage { get; set; }

        [Setup] public TabButton? tabButton { get; set; }
        [Setup] public TabSection? tabSection { get; set; }

        /// <summary>Used instead of <see cref="tabSection"/> on nearly square screens.</summary>
        [Setup] public TabSection? ipadTabSection { get; set; }
    }
}
