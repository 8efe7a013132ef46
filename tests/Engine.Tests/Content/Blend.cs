/*
 * Gets its list of teapots from template outlines: those without a Teapot are passed over, and the
 * others add their key and label as one text, "Thing Thing" for example.
 */
using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>An asset that lists the templates with a <see cref="Teapot"/>.</summary>
public class Blend : Asset, IListsTemplates
{
    [Setup] public string Taste { get; set; } = "";
    [Setup] public Blend? MixedWith { get; set; }

    public List<string> Teapots { get; } = [];

    public void AddTemplates(IReadOnlyList<TemplateOutline> templates) =>
        Teapots.AddRange(templates.Where(template => template.Has<Teapot>())
            .Select(template => $"{template.Key} {template.GetText<Teapot>("label")}"));
}
