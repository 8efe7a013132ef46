using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Opens the catalogue, so that the player can choose another piece.</summary>
public interface ICatalogueOpener : IDestroyable
{
    void OpenObjectPicker();
}
