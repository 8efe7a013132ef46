namespace Engine.Content;

/// <summary>
/// An asset that lists templates, such as all toys of a place. Its file contains only what can't be read from the templates.
/// </summary>
public interface IListsTemplates
{
    /// <summary>Called once, after the asset's fields are set.</summary>
    /// <param name="templates">All templates in the asset's content folder that can be placed.</param>
    void AddTemplates(IReadOnlyList<TemplateOutline> templates);
}
