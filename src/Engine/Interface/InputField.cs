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

    private readonly Writing writing = new();
    private Caret? caret;

    /// <summary>Raised when the player or code has changed the text.</summary>
    public event Action<string>? Changed;

    public string Text
    {
        get => label.Text;
        set
        {
            if (label.Text == value) return;
            writing.Begin(value);
            ShowText();
        }
    }

    /// <summary>The label that shows the text.</summary>
    public Label Label { get => label; set => label = value; }

    /// <summary>The greatest number of characters; 0 for any number.</summary>
    public int Limit { get => limit; set => limit = value; }

    /// <summary>Whether the field keeps the focus when Enter is pressed.</summary>
    public bool StaysOnEnter { get; set; }

    /// <summary>Whether the field receives what is typed.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>Gives the field the focus, with the caret behind the text.</summary>
    [Operation]
    public void Focus()
    {
        Selection.Select(Object);
        if (IsFocused) return;
        IsFocused = true;
        writing.Begin(Text);
        caret = new SceneObject("Caret", label.Object).Add<Caret>(caret => (caret.Label, caret.Writing) = (label, writing));
        var area = Frame.Of(Object).Area;
        var (corner, end) = (ToScreen(area.Min), ToScreen(area.Max));
        TextInput.Begin(corner, end - corner);
        ShowState();
    }

    /// <summary>Gives the field the focus and selects its text, so that typing replaces it.</summary>
    public void SelectAll()
    {
        Focus();
        writing.SelectAll();
    }

    [Operation]
    public void Leave()
    {
        if (!IsFocused) return;
        IsFocused = false;
        caret?.Object.Destroy();
        TextInput.End();
        ShowState();
    }

    protected override void OnFrame()
    {
        if (!IsFocused) return;
        if (Selection.Current != Object)
        {
            Leave();
            return;
        }
        if (Keys.WentDown(Key.Left)) writing.Step(-1);
        if (Keys.WentDown(Key.Right)) writing.Step(1);
        if (Keys.WentDown(Key.SelectAll)) writing.SelectAll();
        if (TextInput.Typed.Length > 0) writing.Type(TextInput.Typed, limit);
        if (writing.Text != Text) ShowText();
        if (Keys.WentDown(Key.Enter) && !StaysOnEnter) Leave();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Leave();
    }

    void IPointerDown.OnPointerDown(Press press)
    {
        if (!IsUsable) return;
        Focus();
        writing.MoveTo(LetterAt(press));
    }

    void IDrag.OnDrag(Press press)
    {
        if (IsFocused) writing.MoveTo(LetterAt(press), selects: true);
    }

    internal override void ShowState()
    {
        base.ShowState();
        Get<Image>()?.Instead = IsFocused ? active : null;
        hint.Alive()?.Active = Text.Length == 0;
    }

    private void ShowText()
    {
        label.Text = writing.Text;
        ShowState();
        Changed.Raise(Text);
    }

    private int LetterAt(Press press) => label.Block.IndexAt(press.PositionIn(label.Object) - label.Corner);

    private Vector2 ToScreen(Vector2 point) => Camera.Main?.WorldToScreen(Vector2.Transform(point, Object.ToWorld)) ?? default;
}
