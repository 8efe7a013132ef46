using System.Globalization;

namespace Engine.Interface;

/// <summary>A line of text with a caret and a selection. Characters that look like one letter are treated as one.</summary>
internal sealed class TextEditor
{
    private int anchor; // the end of the selection that isn't the caret

    public string Text { get; private set; } = "";

    /// <summary>The index of the character before which the next one is inserted.</summary>
    public int Caret { get; private set; }

    /// <summary>The selected part; empty at the caret if nothing is selected.</summary>
    public (int Start, int End) Selection => (Math.Min(anchor, Caret), Math.Max(anchor, Caret));

    /// <summary>Replaces the text and puts the caret behind it.</summary>
    public void SetText(string text)
    {
        Text = text;
        MoveTo(text.Length);
    }

    public void MoveTo(int index, bool selects = false)
    {
        Caret = Math.Clamp(index, 0, Text.Length);
        if (!selects) anchor = Caret;
    }

    public void SelectAll()
    {
        anchor = 0;
        Caret = Text.Length;
    }

    /// <summary>Moves the caret one letter to the left or right. A selection collapses to its end on that side.</summary>
    public void MoveCaret(int direction)
    {
        var (start, end) = Selection;
        if (start != end) MoveTo(direction < 0 ? start : end);
        else MoveTo(direction < 0 ? StartOfLetterBefore(Caret)
            : Caret + (Caret < Text.Length ? StringInfo.GetNextTextElementLength(Text, Caret) : 0));
    }

    /// <summary>
    /// Replaces the selection by typed text, as far as the limit allows. Each '\b' in it deletes the selection or the letter before
    /// the caret.
    /// </summary>
    public void Type(string typed, int limit)
    {
        for (var i = 0; i < typed.Length;)
        {
            var length = StringInfo.GetNextTextElementLength(typed, i);
            if (typed[i] == '\b') DeleteBackwards();
            else if (!char.IsControl(typed[i])) Insert(typed.Substring(i, length), limit);
            i += length;
        }
    }

    private void DeleteBackwards()
    {
        if (anchor == Caret) anchor = StartOfLetterBefore(Caret);
        Replace("");
    }

    private void Insert(string letter, int limit)
    {
        var (start, end) = Selection;
        if (limit == 0 || Text.Length - (end - start) + letter.Length <= limit) Replace(letter);
    }

    private void Replace(string letters)
    {
        var (start, end) = Selection;
        Text = string.Concat(Text.AsSpan(0, start), letters, Text.AsSpan(end));
        MoveTo(start + letters.Length);
    }

    private int StartOfLetterBefore(int index)
    {
        var start = 0;
        for (var next = 0; next < index; next += StringInfo.GetNextTextElementLength(Text, next)) start = next;
        return start;
    }
}
