using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>An object that can be selected in the scene editor. While it is selected, touches apply to it.</summary>
public sealed class TouchSelectable : Component
{
    public bool IsSelected { get; private set; }

    public void Select() => IsSelected = true;

    public void Deselect() => IsSelected = false;

    protected override void OnDisabled() => Deselect();
}
