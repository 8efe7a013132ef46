using Engine.Objects;

namespace Trellum.UI;

/// <summary>A page of an overlay with tabs.</summary>
public class TabSection : Component
{
    [Setup] private TextTemplate? headerText;
    [Setup] private SceneObject? sectionItemsParent;

    /// <summary>What its items hang on.</summary>
    public SceneObject SectionItemsParent => sectionItemsParent ?? Object;

    /// <summary>The overlay that it belongs to.</summary>
    protected TabOverlay? TabOverlay { get; private set; }

    public virtual void Initialize(TabOverlay owner) => TabOverlay = owner;

    public virtual void Deinitialize() { }

    public virtual void AddItem(SceneObject item) => item.SetParent(SectionItemsParent, keepPlace: false);

    public virtual void Show() => Object.Active = true;

    public virtual void Hide() => Object.Active = false;

    /// <summary>Puts the name where the header wants it.</summary>
    public virtual void Draw(string sectionName) => headerText?.Reset().Replace("${header}", sectionName);
}
