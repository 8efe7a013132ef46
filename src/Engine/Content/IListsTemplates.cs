namespace Engine.Content;

/// <summary>An asset that lists templates, such as all toys of a place. Its file says only what no template does; the rest is filled in as it is read.</summary>
public interface IListsTemplates
{
    /// <summary>Comes once, after the asset's fields are set.</summary>
    /// <param name="templates">All that can be placed, of the content folder that the asset is from.</param>
    void AddTemplates(IReadOnlyList<TemplateOutline> templates);
}
