/*
 * Writes the prefix and the packaged version into each listed label once, on creation; an empty
 * list changes nothing.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App.Services;

namespace Game.Map.Starting;

/// <summary>Shows the game's version on labels.</summary>
public sealed class DisplayVersion : Component
{
    [Setup] private string prefix = "v";
    [Setup] private List<Label> texts = [];

    protected override void OnCreated()
    {
        foreach (var text in texts) text.Text = prefix + Packaging.Version;
    }
}
