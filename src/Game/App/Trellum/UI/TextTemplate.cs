using System.Globalization;
using Engine;
using Engine.Interface;
using Engine.Objects;
using Game.App;

namespace Trellum.UI;

/// <summary>A text with gaps, such as "{x}/{y}", that are filled again and again.</summary>
public sealed class TextTemplate : Component
{
    [Setup] private string? template;

    private Label? textField;
    private string originalText = "";

    protected override void OnCreated() => Initialize();

    /// <summary>Opens all gaps again.</summary>
    public TextTemplate Reset()
    {
        Initialize().Text = originalText;
        return this;
    }

    /// <summary>Fills every gap of this name. What was filled stays so until the next reset.</summary>
    public TextTemplate Replace(string placeholder, string text)
    {
        var field = Initialize();
        field.Text = field.Text.Replace(placeholder, text, StringComparison.Ordinal);
        return this;
    }

    public TextTemplate Replace(string placeholder, int number) => Replace(placeholder, number.ToString(CultureInfo.CurrentCulture));

    public TextTemplate Replace(string placeholder, float number) => Replace(placeholder, number.ToString(CultureInfo.CurrentCulture));

    /// <summary>Fills several gaps, one after the other.</summary>
    /// <param name="pairs">A gap, what goes into it, the next gap, and so on.</param>
    public TextTemplate? Replace(IReadOnlyList<string> pairs)
    {
        if (pairs.Count % 2 != 0)
        {
            Log.Error($"{Name}: Replace invoked with odd number of arguments!");
            return null;
        }
        for (var i = 0; i < pairs.Count; i += 2) Replace(pairs[i], pairs[i + 1]);
        return this;
    }

    private Label Initialize()
    {
        if (textField is not null) return textField;
        textField = this.Need<Label>();
        originalText = string.IsNullOrEmpty(template) ? textField.Text : template;
        return textField;
    }
}
