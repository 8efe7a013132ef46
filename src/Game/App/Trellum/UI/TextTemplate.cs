using System.Globalization;
using Engine;
using Engine.Interface;
using Engine.Objects;
using Game.App;

namespace Trellum.UI;

/// <summary>A text with placeholders, such as "{x}/{y}", that can be filled repeatedly.</summary>
public sealed class TextTemplate : Component
{
    [Setup] private string? template;

    private Label? textField;
    private string originalText = "";

    protected override void OnCreated() => Initialize();

    /// <summary>Restores the original text with all placeholders.</summary>
    public TextTemplate Reset()
    {
        Initialize().Text = originalText;
        return this;
    }

    /// <summary>Replaces all occurrences of a placeholder. They aren't available again until <see cref="Reset"/> is called.</summary>
    public TextTemplate Replace(string placeholder, string text)
    {
        var field = Initialize();
        field.Text = field.Text.Replace(placeholder, text, StringComparison.Ordinal);
        return this;
    }

    public TextTemplate Replace(string placeholder, int number) => Replace(placeholder, number.ToString(CultureInfo.CurrentCulture));

    public TextTemplate Replace(string placeholder, float number) => Replace(placeholder, number.ToString(CultureInfo.CurrentCulture));

    /// <summary>Replaces several placeholders. Returns null if the number of texts is odd.</summary>
    /// <param name="pairs">Placeholders and their texts alternately.</param>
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
        textField = this.GetRequired<Label>();
        originalText = string.IsNullOrEmpty(template) ? textField.Text : template;
        return textField;
    }
}
