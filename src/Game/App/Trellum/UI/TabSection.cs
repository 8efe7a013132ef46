using Engine.Objects;

namespace Trellum.UI;

/// <summary>A section of a <see cref="TabOverlay"/>.</summary>
public class TabSection : Component
{
    [Setup] private TextTemplate? headerText;
    [Setup] private SceneObject? sectionItemsParent;

    /// <summary>The parent of the section's items.</summary>
    public SceneObject SectionItemsParent => sectionItemsParent ?? Object;

    protected TabOverlay? TabOverlay { get; private set; }

    public virtual void Initialize(TabOverlay owner) => TabOverlay = owner;

    public virtual void Deinitialize() { }

    public virtual void AddItem(SceneObject item) => item.SetParent(SectionItemsParent, keepWorldTransform: false);

    public virtual void Show() => Object.Active = true;

    public virtual void Hide() => Object.Active = false;

    /// <summary>Inserts the section's name into the header.</summary>
    public virtual void Draw(string sectionName) => headerText?.Reset().Replace("${header}", sectionName);
}
