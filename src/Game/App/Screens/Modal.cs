using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>A simple panel that is hidden until it is opened, and has a close button.</summary>
public sealed class Modal : Component
{
    [Setup] private Button closeButton = null!;

    private bool isOpening;

    protected override void OnCreated()
    {
        closeButton.OnClick += Close;
        if (!isOpening) Close();
    }

    [Operation]
    public void Open()
    {
        isOpening = true;
        Object.Active = true;
        isOpening = false;
    }

    [Operation]
    public void Close() => Object.Active = false;
}
