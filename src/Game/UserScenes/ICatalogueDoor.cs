using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Opens the catalogue, where the next piece comes from.</summary>
public interface ICatalogueDoor : IMortal
{
    void OpenObjectPicker();
}
