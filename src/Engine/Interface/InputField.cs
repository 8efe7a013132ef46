using Engine.Drawing;
using Engine.Input;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A line that the player writes on.</summary>
public sealed class InputField : Control, IPointerDown
{
    [Setup] private Label label = null!;
    [Setup] private SceneObject? hint;
    [Setup] private Picture? active;
    [Setup] private int limit;

    /// <summary>The text became another one, by the player or by code.</summary>
    public event Action<string>? Changed;

    /// <summary>The player is done: pressed Enter, or went elsewhere.</summary>
    public event Action<string>? Ended;

    public string Text
    {
        get => label.Text;
        set
        {
            if (label.Text == value) return;
            label.Text = value;
            ShowState();
            Changed.Raise(value);
        }
    }

    /// <summary>How many letters it takes; 0 for any number.</summary>
    public int Limit { get => limit; set => limit = value; }

    /// <summary>Takes what is typed.</summary>
    public bool IsFocused { get; private set; }

    [Operation]
    public void Focus()
    {
        IsFocused = true;
        Selection.Select(Object);
        ShowState();
    }

    [Operation]
    public void Leave()
    {
        if (!IsFocused) return;
        IsFocused = false;
        TextInput.End();
        ShowState();
        Ended.Raise(Text);
    }

    protected override void OnFrame()
    {
        if (IsFocused && Selection.Current != Object) Leave();
    }

    void IPointerDown.OnPointerDown(Press press) => Focus();

    internal override void ShowState()
    {
        if (Get<Image>() is { } image) image.Instead = IsFocused ? active : null;
        if (hint.Alive() is { } shown) shown.Active = Text.Length == 0 && !IsFocused;
    }
}
