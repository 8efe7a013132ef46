using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A text field with a single line.</summary>
public sealed class InputField : Control, IPointerDown, IDrag
{
    [Setup] private Label label = null!;
    [Setup] private SceneObject? hint;
    [Setup] private Picture? active;
    [Setup] private int limit;

    private readonly TextEditor editor = new();
    private Caret? caret;

    /// <summary>Raised when the player or code has changed the text.</summary>
    public event Action<string>? Changed;

    public string Text
    {
        get => label.Text;
        set
        {
            if (label.Text == value) return;
            editor.SetText(value);
            ShowText();
        }
    }

    /// <summary>The label that shows the text.</summary>
    public Label Label { get => label; set => label = value; }

    /// <summary>The greatest number of characters; 0 for any number.</summary>
    public int Limit { get => limit; set => limit = value; }

    /// <summary>Whether the field keeps the focus when Enter is pressed.</summary>
    public bool KeepsFocusOnEnter { get; set; }

    /// <summary>Whether the field receives what is typed.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>Gives the field the focus, with the caret behind the text.</summary>
    [Operation]
    public void Focus()
    {
        Selection.Select(Object);
        if (IsFocused) return;
        IsFocused = true;
        editor.SetText(Text);
        caret = new SceneObject("Caret", label.Object).Add<Caret>(caret => { caret.Label = label; caret.Editor = editor; });
        var area = Frame.Of(Object).Area;
        var corner = ToScreen(area.Min);
        var end = ToScreen(area.Max);
        TextInput.Begin(corner, end - corner);
        UpdateAppearance();
    }

    /// <summary>Gives the field the focus and selects its text, so that typing replaces it.</summary>
    public void SelectAll()
    {
        Focus();
        editor.SelectAll();
    }

    [Operation]
    public void RemoveFocus()
    {
        if (!IsFocused) return;
        IsFocused = false;
        caret?.Object.Destroy();
        TextInput.End();
        UpdateAppearance();
    }

    protected override void OnFrame()
    {
        if (!IsFocused) return;
        if (Selection.Current != Object)
        {
            RemoveFocus();
            return;
        }
        if (Keys.WentDown(Key.Left)) editor.MoveCaret(-1);
        if (Keys.WentDown(Key.Right)) editor.MoveCaret(1);
        if (Keys.WentDown(Key.SelectAll)) editor.SelectAll();
        if (TextInput.Typed.Length > 0) editor.Type(TextInput.Typed, limit);
        if (editor.Text != Text) ShowText();
        if (Keys.WentDown(Key.Enter) && !KeepsFocusOnEnter) RemoveFocus();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        RemoveFocus();
    }

    void IPointerDown.OnPointerDown(Press press)
    {
        if (!IsUsable) return;
        Focus();
        editor.MoveTo(GetCaretIndex(press));
    }

    void IDrag.OnDrag(Press press)
    {
        if (IsFocused) editor.MoveTo(GetCaretIndex(press), selects: true);
    }

    internal override void UpdateAppearance()
    {
        base.UpdateAppearance();
        Get<Image>()?.Replacement = IsFocused ? active : null;
        hint.Alive()?.Active = Text.Length == 0;
    }

    private void ShowText()
    {
        label.Text = editor.Text;
        UpdateAppearance();
        Changed.Raise(Text);
    }

    private int GetCaretIndex(Press press) => label.Block.GetCaretIndex(press.PositionIn(label.Object) - label.Corner);

    private Vector2 ToScreen(Vector2 point) => Camera.Main?.WorldToScreen(Vector2.Transform(point, Object.ToWorld)) ?? default;
}
