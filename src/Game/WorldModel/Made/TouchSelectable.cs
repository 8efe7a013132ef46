using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>What can be chosen in the scene editor. While it is, the finger belongs to it.</summary>
public sealed class TouchSelectable : Component
{
    public bool IsSelected { get; private set; }

    public void Select() => IsSelected = true;

    public void Deselect() => IsSelected = false;

    protected override void OnDisabled() => Deselect();
}
